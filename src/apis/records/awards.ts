/** The user's medals and certificates. Field names are the server's. */

import type { Flag } from './common'

interface SouvenirMedal {
  title?: string
  medalImg?: string
}
/** A medal for studying. Further progress leads to higher levels. */
export interface StudyMedal extends SouvenirMedal {
  medalLevel?: number
  /** The progress so far. */
  medalPlan?: number
  /** The progress with which the user reaches the next level. */
  medalNorm?: number
  /** The user has the medal. */
  medalReceive?: Flag
  /** The `medalNorm` of each level, from the first. */
  medalNormList?: number[]
}
export interface CircleMedalBoard {
  medalList?: StudyMedal[] | null
  /** The medals for events of the requested year. */
  medalSouvenirList?: SouvenirMedal[] | null
  /** The years in which the user has got souvenir medals. */
  medalYearList?: (number | string)[] | null
}

export interface Certificate {
  id: number
  title?: string
  activiteName?: string
  /** Only sent after the user has claimed the certificate. */
  diplomaImage?: string
  /** The user has claimed the certificate. */
  receiveStatus?: Flag
  receiveTime?: number | string
  activityId?: number

  // The license of the class programme has a page of its own. It is recognized by both of these fields: see `PROGRAMME`
  // in `features/programme/period.ts`.
  strategyId?: number
  deliveryMode?: number | string
}
