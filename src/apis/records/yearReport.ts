// The yearly report

export interface YearReport {
  /** The user has studied in that year. All other fields may be missing if not. */
  haveReport?: boolean
  nickName?: string
  registerTime?: number
  /** The number of days since the user has registered. */
  peerDay?: number
  /** The study time in minutes. */
  learnTime?: number
  /** The credits that the user has earned. */
  integral?: number
  /** How many users have studied less. */
  surpass?: number
  /** The path of the picture for the third slide. */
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
  /** For the last slide: the id of an audio lesson, and a picture. `title` is the path of the picture for sharing. */
  witticism?: { id?: number; imgUrl?: string; title?: string }
}
