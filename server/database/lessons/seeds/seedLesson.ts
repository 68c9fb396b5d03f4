/**
 * A lesson as its editors have written it. `createLesson` adds everything else. The lists of lessons start with the
 * oldest one, and `createLessonSeries` calculates when each lesson was published.
 */
export interface SeedLesson {
  id: number
  title: string
  /** The subject of the lesson's cover, such as `sleep`. It also decides the category, see `categories.ts`. */
  topic: string
  /**
   * The names of the recordings in `server/media`, without `.webm`. There are only a few, so many lessons share a
   * recording that is about something else.
   */
  audioFile?: string
  videoFile?: string
  /** `false` for a lesson without a cover, which the app has to cope with. */
  hasCover?: false
  /** By default, the expert of the course's column. */
  expertId?: number
  /** Only for lectures: who has organized the lecture. */
  organizer?: string
  /** By default, users have to buy the courses of a column, and all other lessons are free. */
  isFree?: true
  /** In cents. Courses without a price are only sold together with their column. */
  price?: number
  /**
   * `false` if the lesson was withdrawn, or isn't finished yet. Such lessons are in no list, but old links open them.
   */
  isPublished?: false
  /**
   * In the notation that `toHtml` converts. In links to courses, `teacher` is the `writerId` of the course's column.
   */
  text: string
}
