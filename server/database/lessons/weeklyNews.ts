import { WEEKLY_NEWS_TYPE } from '../../../src/apis/records/weeklyNews'
import type { CodeOf } from '../../../src/utils/codes'
import { findColumn, PLATFORM_WRITER_ID } from './columns'
import type { Lesson, LessonKind } from './lesson'
import { listedLessons } from './lessons'

/** An entry of the weekly news, which the player can also play as a list. */
interface NewsItem extends Lesson {
  resourceType: CodeOf<typeof WEEKLY_NEWS_TYPE>
  writerId: number
}

/** Courses of teachers have the same type as those of the platform. They only differ in their `writerId`. */
const NEWS_TYPES: Record<LessonKind, number> = {
  course: WEEKLY_NEWS_TYPE.PLATFORM_COURSE,
  audio: WEEKLY_NEWS_TYPE.AUDIO,
  video: WEEKLY_NEWS_TYPE.VIDEO,
  article: WEEKLY_NEWS_TYPE.ARTICLE,
  publicLecture: WEEKLY_NEWS_TYPE.LECTURE,
}

/** Returns all lessons that the app lists, however old they are. The oldest lesson is the first. */
export const getWeeklyNews = (): NewsItem[] =>
  listedLessons
    .map((lesson) => ({
      ...lesson,
      resourceType: NEWS_TYPES[lesson.kind],
      writerId: findColumn(lesson.columnId)?.writerId ?? PLATFORM_WRITER_ID,
    }))
    .sort((a, b) => a.publishedAt - b.publishedAt)
