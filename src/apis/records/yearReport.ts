/** The user's yearly report, a series of slides. Field names are the server's. */

import type { ServerTime } from './common'

export interface YearReport {
  /** Whether the user has studied in that year. If not, all other fields may be missing. */
  haveReport?: boolean
  nickName?: string
  registerTime?: ServerTime
  /** The number of days since the user registered. */
  peerDay?: number
  /** The study time in minutes. */
  learnTime?: number
  /** The credits that the user has earned. */
  integral?: number
  /** How many users have studied less. */
  surpass?: number
  /** Despite its name, the path of the picture for the third slide. */
  pageNum?: string
  courseNumber?: number
  audioNumber?: number
  videoNumber?: number
  /** The number of articles. */
  publicNumber?: number
  /** The course that the user has studied most often. */
  repeatedCourseTitle?: string
  /** The number of all users of the app. */
  registrantsNumber?: number
  medalCount?: number
  medalList?: string[]
  /** The last slide. */
  witticism?: {
    /** The audio lesson to which the slide links. */
    id?: number
    imgUrl?: string
    /** Despite its name, the path of the picture for sharing the report. */
    title?: string
  }
}
