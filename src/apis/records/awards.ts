/** The user's medals and certificates. Field names are the server's. */

import type { Flag, ServerTime } from './common'

/** What all medals have in common. Medals for events have no other fields. */
export interface Medal {
  title?: string
  medalImg?: string
}

/** A medal for studying. Further progress leads to higher levels. */
export interface StudyMedal extends Medal {
  medalLevel?: number
  /** The progress so far, such as the number of lessons that the user has finished. */
  medalPlan?: number
  /** The progress with which the user reaches the next level. */
  medalNorm?: number
  /** Whether the user has the medal. */
  medalReceive?: Flag
  /** The `medalNorm` of each level, from the first. */
  medalNormList?: number[]
}

/** All medals of a user. */
export interface CircleMedalBoard {
  medalList?: StudyMedal[] | null
  /** The medals for events of the requested year. */
  medalSouvenirList?: Medal[] | null
  /** The years in which the user has got souvenir medals. */
  medalYearList?: (number | string)[] | null
}

export interface Certificate {
  id: number
  title?: string
  /** The class for which the user got the certificate. */
  activiteName?: string
  /** Only sent after the user has claimed the certificate. */
  diplomaImage?: string
  /** Whether the user has claimed the certificate. */
  receiveStatus?: Flag
  receiveTime?: ServerTime
  activityId?: number

  // These two fields tell whether the certificate is the license of the class programme, which has a page of its own.
  // See `PROGRAMME` in `features/programme/period.ts`.
  strategyId?: number
  deliveryMode?: number | string
}
