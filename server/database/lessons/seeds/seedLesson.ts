/** A lesson as its editors have written it. `createLesson` adds everything else. */
export interface SeedLesson {
  id: number
  title: string
  /** The subject of the lesson's picture, such as `sleep`. The lesson's category depends on it, see `categories`. */
  topic: string
  /** The names of the recordings in `server/media`, without `.webm`. */
  audioFile?: string
  videoFile?: string
  hasCover?: false
  /** By default, the expert of the course's column. */
  expertId?: number
  /** By default, users have to buy the courses of a column, and all other lessons are free. */
  isFree?: true
  /** In cents. Courses without a price are only sold together with their column. */
  price?: number
  /** `false` if the lesson was withdrawn, or isn't finished yet. */
  isPublished?: false
  /** In the notation that `toHtml` converts. */
  text: string
}

export interface SeedLecture extends SeedLesson {
  /** Who has organized the lecture. */
  organizer: string
}
