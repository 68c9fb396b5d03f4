import { POST_LESSON_TYPE } from '../../src/apis/records/circle'
import { circle } from '../database/circle/posts'
import { users } from '../core/users'
import { defineTable, type Database } from '../core/database'
import type { Lesson } from '../database/lessons/lesson'
import { lessons } from '../database/lessons/lessons'

/** The gift packages: who has claimed them, and which of their courses are unlocked. */

export const FAMILY_CLASS = 1
export const GROWTH_CAMP = 2

export const getPackageCourses = (giftId: number) =>
  lessons.filter((course) => course.giftId === giftId && course.isPublished)

/** Entries have the form `<userId> <giftId>`. The first user has claimed both packages. */
export const claimedPackages = defineTable((db) => {
  const [{ userId }] = users(db).all
  return new Set([FAMILY_CLASS, GROWTH_CAMP].map((giftId) => `${userId} ${giftId}`))
})
export const hasClaimed = (db: Database, userId: number | undefined, giftId: number) =>
  claimedPackages(db).has(`${userId} ${giftId}`)

/**
 * In the family class, the homework on a course unlocks the next one. The courses of the other package are never
 * locked.
 */
export function getUnlockedCourses(db: Database, userId: number | undefined, giftId: number): Lesson[] {
  const courses = getPackageCourses(giftId)
  if (giftId !== FAMILY_CLASS) return courses
  const lastUnlockedIndex = courses.findIndex((course) => !hasDoneHomework(db, userId, course))
  return lastUnlockedIndex === -1 ? courses : courses.slice(0, lastUnlockedIndex + 1)
}

/** Homework is a post about the course. */
const hasDoneHomework = (db: Database, userId: number | undefined, course: Lesson) =>
  circle(db).posts.some(
    ({ userId: authorId, about }) =>
      authorId === userId && about?.lessonType === POST_LESSON_TYPE.COURSE && about.id === course.id,
  )
