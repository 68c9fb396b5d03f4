import { rejectRequest, type Call } from '../../core/endpoints'
import { getUsers, type User } from '../../core/users'
import { HOUR } from '../../core/time'
import { defineTable, type Database } from '../../core/database'
import type { Lesson } from '../lessons/lesson'
import { getBuyStatus } from '../membership/ownership'
import { SEED_GIFTS } from '../membership/giftSeeds'

/** A user who has bought a course can give it to friends. The friends claim it with a link from the giver. */

/** How many friends can claim a course from the same giver. */
export const MAX_CLAIMS = 5

interface Claim {
  courseId: number
  giverId: number
  /** The friend who has claimed the course. */
  friendId: number
  claimedAt: number
}

/** Not a round number, so that the claims in the seed data have different times of day. */
const SEED_CLAIM_INTERVAL = 17.3 * HOUR

/** All claims, the oldest first. They can be for courses of the catalogue and for courses of team columns. */
const getAllClaims = defineTable((db): Claim[] => {
  const { all } = getUsers(db)
  return SEED_GIFTS.flatMap(({ courseId, giverIndex, friendIndexes }) =>
    friendIndexes.map((friendIndex, i) => ({
      courseId,
      giverId: all[giverIndex].userId,
      friendId: all[friendIndex].userId,
      claimedAt: db.now() - (friendIndexes.length - i) * SEED_CLAIM_INTERVAL,
    })),
  )
})

export const getClaims = (db: Database, giverId: number, courseId: number) =>
  getAllClaims(db).filter((claim) => claim.giverId === giverId && claim.courseId === courseId)

export const hasClaimedCourse = (db: Database, userId: number | undefined, courseId: number) =>
  getAllClaims(db).some((claim) => claim.friendId === userId && claim.courseId === courseId)

/** Users can give a course if they have paid for it, but not if they have it as a gift themselves. */
export function canGiveCourse(db: Database, user: User | undefined, course: Lesson): boolean {
  if (course.isFree) return false
  const status = getBuyStatus(db, user, course)
  if (status === 'MEMBER') return false
  const isGift = status === 'SINGLE' && hasClaimedCourse(db, user?.userId, course.id)
  return !isGift
}

interface ClaimedGift {
  giver: User
  courseId: number
  /** The user can already study the course without the gift. */
  hasCourse: boolean
}

/** Claims the course for the user who is logged in, or rejects the request with the reason. */
export function claimCourse({ db, requireUser }: Call, { giver, courseId, hasCourse }: ClaimedGift) {
  const { userId } = requireUser()
  if (userId === giver.userId) rejectRequest('不能领取自己赠送的课程')
  if (hasClaimedCourse(db, userId, courseId)) rejectRequest('每人限领一份')
  if (hasCourse) rejectRequest('您已拥有该课程，把名额留给朋友吧')
  if (getClaims(db, giver.userId, courseId).length >= MAX_CLAIMS) rejectRequest('赠送名额已被抢光')
  getAllClaims(db).push({ courseId, giverId: giver.userId, friendId: userId, claimedAt: db.now() })
}
