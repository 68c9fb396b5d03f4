import type { Database } from '../../core/database'
import { getPlayCountSinceStart } from '../player/playbackRecords'
import { columns } from './columns'
import { createLessonSeries } from './createLesson'
import type { Lesson, LessonKind } from './lesson'
import { seedArticles } from './seeds/articles'
import { seedAudioLessons } from './seeds/audioLessons'
import { giftPackages, type SeedGiftPackage } from './seeds/giftPackages'
import { seedLectures } from './seeds/lectures'
import { seedVideos } from './seeds/videos'

/**
 * All lessons, apart from those of training camps (`camps.ts`) and team columns (`../team/lessons.ts`). Their ids are
 * unique across all kinds.
 *
 * The ages have different fractions so that no two listed lessons were published at the same moment. The columns take
 * turns: each day, another one has a new course.
 */
export const lessons: Lesson[] = [
  ...columns.flatMap((column, index) =>
    createLessonSeries('course', column.seedCourses, { daysBetween: 7, latestAgeInDays: 1.4 + index, column }),
  ),
  ...giftPackages.flatMap(createPackageCourses),
  ...createLessonSeries('article', seedArticles, { daysBetween: 5, latestAgeInDays: 1.3 }),
  ...createLessonSeries('publicLecture', seedLectures, { daysBetween: 20, latestAgeInDays: 2.2 }),
  ...createLessonSeries('video', seedVideos, { daysBetween: 9, latestAgeInDays: 3.1 }),
  ...createLessonSeries('audio', seedAudioLessons, { daysBetween: 1, latestAgeInDays: 1 }),
]

function createPackageCourses({ giftId, name, seedCourses }: SeedGiftPackage): Lesson[] {
  const courses = createLessonSeries('course', seedCourses, { daysBetween: 4, latestAgeInDays: 9 })
  // The app shows the name of the package where it shows the name of the column for other courses.
  return courses.map((course) => ({ ...course, giftId, columnName: name }))
}

export const findLesson = (kind: LessonKind, id: number | string | undefined) =>
  lessons.find((lesson) => lesson.kind === kind && lesson.id === Number(id))

/** Finds a lesson whose kind the caller doesn't know. */
export const findLessonById = (id: number | string | undefined) => lessons.find((lesson) => lesson.id === Number(id))

/** Lessons that the app lists. Courses of gift packages only appear in their package. */
export const catalogueLessons = lessons.filter(({ isPublished, giftId }) => isPublished && !giftId)

/** Returns the lessons of one kind that the app lists, or the courses of one column. The oldest lesson is the first. */
export const getCatalogueLessons = (kind: LessonKind, columnId?: number): Lesson[] =>
  catalogueLessons.filter((lesson) => lesson.kind === kind && (!columnId || lesson.columnId === columnId))

/** Returns how many users have studied a lesson. */
export const getStudyCount = (db: Database, { kind, id, initialStudyCount }: Lesson) =>
  initialStudyCount + getPlayCountSinceStart(db, kind, id)

/**
 * Returns the lessons of the same kind that were published just before and after this one. The neighbors of a course
 * belong to the same column.
 */
export function findNeighbors({ kind, id, columnId }: Lesson): { previousId?: number; nextId?: number } {
  const listedLessons = getCatalogueLessons(kind, columnId)
  const index = listedLessons.findIndex((lesson) => lesson.id === id)
  const isListed = index !== -1
  if (!isListed) return {}
  return { previousId: listedLessons[index - 1]?.id, nextId: listedLessons[index + 1]?.id }
}
