import type { Database } from '../../core/database'
import { getReportedPlayCount } from '../player/playbackRecords'
import { columns, findColumn, PLATFORM_WRITER_ID } from './columns'
import { createLessonSeries } from './createLesson'
import type { Lesson, LessonKind } from './lesson'
import { seedArticles } from './seeds/articles'
import { seedDailyMinutes } from './seeds/dailyMinutes'
import { giftPackages } from './seeds/giftPackages'
import { seedLectures } from './seeds/lectures'
import { seedVideos } from './seeds/videos'

/**
 * All lessons, apart from those of training camps (`camps.ts`) and team columns (`../team/lessons.ts`). Their ids are
 * unique across all kinds.
 */
export const lessons: Lesson[] = [
  ...columns.flatMap((column, i) =>
    createLessonSeries('course', column.seedCourses, { daysBetween: 7, latestAgeInDays: 1.4 + i, column }),
  ),
  ...giftPackages.flatMap(({ giftId, name, seedCourses }) =>
    createLessonSeries('course', seedCourses, { daysBetween: 4, latestAgeInDays: 9 }).map((course) => ({
      ...course,
      giftId,
      columnName: name,
    })),
  ),
  ...createLessonSeries('article', seedArticles, { daysBetween: 5, latestAgeInDays: 1.3 }),
  ...createLessonSeries('publicLecture', seedLectures, { daysBetween: 20, latestAgeInDays: 2.2 }),
  ...createLessonSeries('video', seedVideos, { daysBetween: 9, latestAgeInDays: 3.1 }),
  ...createLessonSeries('audio', seedDailyMinutes, { daysBetween: 1, latestAgeInDays: 1 }),
]

export const findLesson = (kind: LessonKind, id: number | string | undefined) =>
  lessons.find((lesson) => lesson.kind === kind && lesson.id === Number(id))

/** For callers that don't know the kind of the lesson. */
export const findLessonById = (id: number | string | undefined) => lessons.find((lesson) => lesson.id === Number(id))

/** Lessons that the app lists. Courses of gift packages only appear in their package. */
const catalogueLessons = lessons.filter(({ isPublished, giftId }) => isPublished && !giftId)

/** Returns the lessons of one kind that the app lists, or the courses of one column. The oldest lesson is the first. */
export const getCatalogueLessons = (kind: LessonKind, columnId?: number): Lesson[] =>
  catalogueLessons.filter((lesson) => lesson.kind === kind && (!columnId || lesson.columnId === columnId))

/** Returns how many users have studied a lesson. */
export const getStudyCount = (db: Database, { kind, id, initialStudyCount }: Lesson) =>
  initialStudyCount + getReportedPlayCount(db, kind, id)

/**
 * Returns the lessons of the same kind that were published just before and after this one. The neighbors of a course
 * belong to the same column.
 */
export function findNeighbors({ kind, id, columnId }: Lesson): { previousId?: number; nextId?: number } {
  const list = getCatalogueLessons(kind, columnId)
  const index = list.findIndex((lesson) => lesson.id === id)
  if (index === -1) return {}
  return { previousId: list[index - 1]?.id, nextId: list[index + 1]?.id }
}

/** Recommends an article and two courses of the same category. Free courses come first. */
export function getRecommendedLessons({ id, categoryId }: Lesson): Lesson[] {
  const getSimilarLessons = (kind: LessonKind) =>
    getCatalogueLessons(kind).filter((lesson) => lesson.categoryId === categoryId && lesson.id !== id)
  const courses = getSimilarLessons('course').sort((a, b) => Number(b.isFree) - Number(a.isFree))
  return [...getSimilarLessons('article').slice(0, 1), ...courses.slice(0, 2)]
}

/** How the server numbers the kinds of lessons in the weekly news and in the player. */
const RESOURCE_TYPES: Record<LessonKind, number> = { course: 1, audio: 3, video: 4, article: 5, publicLecture: 7 }

interface NewsItem extends Lesson {
  resourceType: number
  writerId: number
}

/** Returns all lessons that the app lists, whatever their kind. The oldest lesson is the first. */
export const getNews = (): NewsItem[] =>
  catalogueLessons
    .map((lesson) => ({
      ...lesson,
      resourceType: RESOURCE_TYPES[lesson.kind],
      writerId: findColumn(lesson.columnId)?.writerId ?? PLATFORM_WRITER_ID,
    }))
    .sort((a, b) => a.publishedAt - b.publishedAt)
