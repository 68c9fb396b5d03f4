import type { Database } from '../../core/database'
import { getPlayCountSinceStart } from '../player/playbackRecords'
import { columns } from './columns'
import { createLessonSeries } from './createLesson'
import type { Lesson, LessonKind } from './lesson'
import { seedArticles } from './seeds/articles'
import { seedAudioLessons } from './seeds/audioLessons'
import { seedGiftPackages, type SeedGiftPackage } from './seeds/giftPackages'
import { seedLectures } from './seeds/lectures'
import { seedVideos } from './seeds/videos'

/**
 * All lessons, apart from those of training camps (`camps.ts`) and team columns (`../team/lessons.ts`). No two lessons in
 * this list have the same id, even if they are of different kinds.
 *
 * The weekly news contains all listed lessons, sorted by the time of publication. So that no two have the same time, the
 * ages of each kind have a fraction of their own: .4 days for courses, .3 for articles, and so on.
 */
export const lessons: Lesson[] = [
  // The columns take turns: each day, another one gets a new course.
  ...columns.flatMap((column, index) =>
    createLessonSeries('course', column.seedCourses, {
      daysBetween: columns.length,
      latestAgeInDays: 1.4 + index,
      column,
    }),
  ),
  ...seedGiftPackages.flatMap(createPackageCourses),
  ...createLessonSeries('article', seedArticles, { daysBetween: 5, latestAgeInDays: 1.3 }),
  ...createLessonSeries('publicLecture', seedLectures, { daysBetween: 20, latestAgeInDays: 2.2 }),
  ...createLessonSeries('video', seedVideos, { daysBetween: 9, latestAgeInDays: 3.1 }),
  ...createLessonSeries('audio', seedAudioLessons, { daysBetween: 1, latestAgeInDays: 1 }),
]

function createPackageCourses({ giftId, name, seedCourses }: SeedGiftPackage): Lesson[] {
  const courses = createLessonSeries('course', seedCourses, { daysBetween: 4, latestAgeInDays: 9 })
  // These courses belong to no column. Where the app shows the name of the column, it shows that of the package.
  return courses.map((course) => ({ ...course, giftId, columnName: name }))
}

export const findLesson = (kind: LessonKind, id: number | string | undefined) =>
  lessons.find((lesson) => lesson.kind === kind && lesson.id === Number(id))

/** Finds a lesson whose kind the caller doesn't know. */
export const findLessonById = (id: number | string | undefined) => lessons.find((lesson) => lesson.id === Number(id))

/** The lessons that appear in the app's lists. Courses of gift packages only appear in their package. */
export const listedLessons = lessons.filter(({ isPublished, giftId }) => isPublished && !giftId)

/**
 * Returns the listed lessons of one kind, or only those of one column. The oldest lesson is the first. But if `kind` is
 * `course` and there is no `columnId`, the courses are grouped by column.
 */
export const getListedLessons = (kind: LessonKind, columnId?: number): Lesson[] =>
  listedLessons.filter((lesson) => lesson.kind === kind && (!columnId || lesson.columnId === columnId))

/** Returns the number of users that the app shows for a lesson. Each play counts, even if it is by the same user. */
export const getStudyCount = (db: Database, { kind, id, initialStudyCount }: Lesson) =>
  initialStudyCount + getPlayCountSinceStart(db, kind, id)

/**
 * Returns the lessons of the same kind that were published just before and after this one. The neighbors of a course
 * belong to the same column. Lessons that aren't listed have no neighbors.
 */
export function findNeighbors({ kind, id, columnId }: Lesson): { previousId?: number; nextId?: number } {
  const siblings = getListedLessons(kind, columnId)
  const index = siblings.findIndex((lesson) => lesson.id === id)
  const isListed = index !== -1
  if (!isListed) return {}
  return { previousId: siblings[index - 1]?.id, nextId: siblings[index + 1]?.id }
}
