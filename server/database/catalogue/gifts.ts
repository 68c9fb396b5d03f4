/**
 * The mock server's gifts. Users who have bought a course can give it to friends, who claim it with a link from the
 * giver.
 */

import { throwRejection, type Call } from '../../core/endpoints'
import { getUsers, type User } from '../../core/users'
import { HOUR } from '../../core/time'
import { defineTable, type Database } from '../../core/database'
import type { Lesson } from '../lessons/lesson'
import { getBuyStatus } from '../membership/ownership'
import { SEED_GIFTS } from '../membership/giftSeeds'
import { NOT_AVAILABLE } from './columnStatus'

/** How many friends can claim a course from the same giver. */
export const MAX_CLAIMS = 5

export interface Claim {
  courseId: number
  giverId: number
  /** The friend who has claimed the course. */
  friendId: number
  claimedAt: number
}

/** Not a round number, so that the claims in the seed data have different times of day. */
const SEED_CLAIM_INTERVAL = 17.3 * HOUR

/**
 * All claims, the oldest first. Courses of the catalogue and team courses share this table, because they never have the
 * same id.
 */
const getClaimTable = defineTable((db): Claim[] => {
  const users = getUsers(db)
  return SEED_GIFTS.flatMap(({ courseId, giverIndex, friendIndexes }) =>
    friendIndexes.map((friendIndex, i) => ({
      courseId,
      giverId: users[giverIndex].userId,
      friendId: users[friendIndex].userId,
      claimedAt: db.now() - (friendIndexes.length - i) * SEED_CLAIM_INTERVAL,
    })),
  )
})

/** Returns the claims of one gift, the oldest first. */
export const getClaims = (db: Database, giverId: number, courseId: number) =>
  getClaimTable(db).filter((claim) => claim.giverId === giverId && claim.courseId === courseId)

export const hasClaimedCourse = (db: Database, userId: number | undefined, courseId: number) =>
  getClaimTable(db).some((claim) => claim.friendId === userId && claim.courseId === courseId)

/**
 * Whether the user can give a course to friends. Free courses can't be given, nor can those that were a gift
 * themselves.
 */
export function canGiveCourse(db: Database, user: User | undefined, course: Lesson): boolean {
  if (course.isFree) return false
  const status = getBuyStatus(db, user, course)
  if (status === NOT_AVAILABLE) return false
  // `SINGLE` means that the user has this course without its column. Bought and claimed courses both have this status.
  const wasGift = status === 'SINGLE' && hasClaimedCourse(db, user?.userId, course.id)
  return !wasGift
}

interface ClaimRequest {
  giver: User
  courseId: number
  /**
   * Whether the friend can study the course without this gift. The caller finds that out, because team courses have
   * other rules than the catalogue.
   */
  friendHasCourse: boolean
}

/** Claims the course for the friend who is logged in, or rejects the request with the reason. */
export function claimCourse({ db, requireUser }: Call, { giver, courseId, friendHasCourse }: ClaimRequest) {
  const { userId } = requireUser()
  if (userId === giver.userId) throwRejection('不能领取自己赠送的课程')
  if (hasClaimedCourse(db, userId, courseId)) throwRejection('每人限领一份')
  if (friendHasCourse) throwRejection('您已拥有该课程，把名额留给朋友吧')
  if (getClaims(db, giver.userId, courseId).length >= MAX_CLAIMS) throwRejection('赠送名额已被抢光')
  getClaimTable(db).push({ courseId, giverId: giver.userId, friendId: userId, claimedAt: db.now() })
}
