/** Gift packages: free courses that users have to claim before they can study them. */

import { POST_LESSON_TYPE } from '../../src/apis/records/circle'
import { defineTable, type Database } from '../core/database'
import { getSeedUser } from '../core/users'
import { getAllPosts } from '../database/circle/posts'
import type { Lesson } from '../database/lessons/lesson'
import { lessons } from '../database/lessons/lessons'
import { FAMILY_CLASS_ID, GROWTH_CAMP_ID } from '../database/lessons/seeds/giftPackages'

/** Returns the courses of a package, which the seed data lists in the order in which users study them. */
export const getPackageCourses = (packageId: number) =>
  lessons.filter((course) => course.giftId === packageId && course.isPublished)

interface PackageClaim {
  userId: number
  packageId: number
}

/** At the start, only the main user of the seed data has claimed the packages. */
const getPackageClaims = defineTable((db): PackageClaim[] => {
  const { userId } = getSeedUser(db, 'main')
  return [
    { userId, packageId: FAMILY_CLASS_ID },
    { userId, packageId: GROWTH_CAMP_ID },
  ]
})

export function addPackageClaim(db: Database, userId: number, packageId: number) {
  getPackageClaims(db).push({ userId, packageId })
}

export const hasClaimedPackage = (db: Database, userId: number | undefined, packageId: number) =>
  getPackageClaims(db).some((claim) => claim.userId === userId && claim.packageId === packageId)

/**
 * Returns the courses that the user can study. In the family class, the homework for a course unlocks the next one. The
 * growth camp has no locked courses.
 */
export function getUnlockedCourses(db: Database, userId: number | undefined, packageId: number): Lesson[] {
  const courses = getPackageCourses(packageId)
  if (packageId !== FAMILY_CLASS_ID) return courses
  // The user is at the first course whose homework isn't done. That is the last one that is unlocked.
  const currentIndex = courses.findIndex((course) => !hasDoneHomework(db, userId, course))
  const isFinished = currentIndex === -1
  return isFinished ? courses : courses.slice(0, currentIndex + 1)
}

/** Whether the user has written a post about the course. This post is the homework. */
function hasDoneHomework(db: Database, userId: number | undefined, course: Lesson): boolean {
  const ownPosts = getAllPosts(db).filter((post) => post.userId === userId)
  return ownPosts.some(({ topic }) => topic?.lessonType === POST_LESSON_TYPE.COURSE && topic.id === course.id)
}
