import type { ExpertId } from '../experts'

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
   * Takes the place of the lesson's real audio recording, and is often about something else: there are only a few files.
   * This is the name of a file in `server/media`, without `.webm`.
   */
  placeholderAudio?: string
  /**
   * The name of the video in `server/media`, without `.webm`. Only for free lessons, because the server has no samples
   * of videos.
   */
  videoFile?: string
  /** `false` if the lesson has no cover. */
  hasCover?: false
  /** The lesson's expert. By default, this is the expert of the course's column. */
  expertId?: ExpertId
  /** Only for lectures: who has organized the lecture. */
  organizer?: string
  /** In cents. Lessons without a price are free. */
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
