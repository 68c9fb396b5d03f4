import { POST_LESSON_TYPE } from '../../src/apis/records/circle'
import { getCircle } from '../database/circle/posts'
import { getSeedUser } from '../core/users'
import { defineTable, type Database } from '../core/database'
import type { Lesson } from '../database/lessons/lesson'
import { lessons } from '../database/lessons/lessons'

/** Gift packages: free courses that a user has to claim once. */

/** The server's ids of the packages. */
export const FAMILY_CLASS = 1
export const GROWTH_CAMP = 2

export const getPackageCourses = (giftId: number) =>
  lessons.filter((course) => course.giftId === giftId && course.isPublished)

interface PackageClaim {
  userId: number
  giftId: number
}
export const getPackageClaims = defineTable((db): PackageClaim[] => {
  const { userId } = getSeedUser(db, 'main')
  return [
    { userId, giftId: FAMILY_CLASS },
    { userId, giftId: GROWTH_CAMP },
  ]
})
export const hasClaimedPackage = (db: Database, userId: number | undefined, giftId: number) =>
  getPackageClaims(db).some((claim) => claim.userId === userId && claim.giftId === giftId)

/** In the family class, the homework for a course unlocks the next one. The growth camp has no locked courses. */
export function getUnlockedCourses(db: Database, userId: number | undefined, giftId: number): Lesson[] {
  const courses = getPackageCourses(giftId)
  if (giftId !== FAMILY_CLASS) return courses
  const firstIndexWithoutHomework = courses.findIndex((course) => !hasDoneHomework(db, userId, course))
  if (firstIndexWithoutHomework === -1) return courses
  // The first course without homework is unlocked as well: the user is studying it at the moment.
  return courses.slice(0, firstIndexWithoutHomework + 1)
}

/** Users do the homework for a course by writing a post about the course. */
const hasDoneHomework = (db: Database, userId: number | undefined, course: Lesson) =>
  getCircle(db).posts.some(
    ({ userId: authorId, topic }) =>
      authorId === userId && topic?.lessonType === POST_LESSON_TYPE.COURSE && topic.id === course.id,
  )
