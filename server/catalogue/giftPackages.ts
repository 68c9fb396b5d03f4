/** Gift packages: free courses that users have to claim before they can study them. */

import { POST_LESSON_TYPE } from '../../src/apis/records/circle'
import { defineTable, type Database } from '../core/database'
import { getSeedUser } from '../core/users'
import { getAllPosts } from '../database/circle/posts'
import type { Lesson } from '../database/lessons/lesson'
import { lessons } from '../database/lessons/lessons'
import { FAMILY_CLASS_ID, GROWTH_CAMP_ID } from '../database/lessons/seeds/giftPackages'

/** Returns the courses of a package in the order in which users study them. */
export const getPackageCourses = (giftId: number) =>
  lessons.filter((course) => course.giftId === giftId && course.isPublished)

interface PackageClaim {
  userId: number
  giftId: number
}

const getPackageClaims = defineTable((db): PackageClaim[] => {
  const { userId } = getSeedUser(db, 'main')
  return [
    { userId, giftId: FAMILY_CLASS_ID },
    { userId, giftId: GROWTH_CAMP_ID },
  ]
})

export function addPackageClaim(db: Database, userId: number, giftId: number) {
  getPackageClaims(db).push({ userId, giftId })
}

export const hasClaimedPackage = (db: Database, userId: number | undefined, giftId: number) =>
  getPackageClaims(db).some((claim) => claim.userId === userId && claim.giftId === giftId)

/** In the family class, the homework for a course unlocks the next one. The growth camp has no locked courses. */
export function getUnlockedCourses(db: Database, userId: number | undefined, giftId: number): Lesson[] {
  const courses = getPackageCourses(giftId)
  if (giftId !== FAMILY_CLASS_ID) return courses
  // The user is studying the first course without homework. This course is unlocked, and those after it are locked.
  const currentIndex = courses.findIndex((course) => !hasDoneHomework(db, userId, course))
  const isFinished = currentIndex === -1
  return isFinished ? courses : courses.slice(0, currentIndex + 1)
}

/** Users do the homework for a course by writing a post about the course. */
const hasDoneHomework = (db: Database, userId: number | undefined, course: Lesson) =>
  getAllPosts(db).some(
    (post) =>
      post.userId === userId && post.topic?.lessonType === POST_LESSON_TYPE.COURSE && post.topic.id === course.id,
  )
