import { rejectRequest, type Call } from '../../core/endpoints'
import { users, type User } from '../../core/users'
import { HOUR } from '../../core/time'
import { defineTable, type Database } from '../../core/database'
import type { Lesson } from '../lessons/lesson'
import { buyStatus } from '../membership/ownership'
import { GIVEN_BEFORE } from '../membership/giftSeeds'

/** Whoever has paid for a course may give some places in it to friends. */

export const PLACES = 5

interface Claim {
  courseId: number
  giverId: number
  userId: number
  taken: number
}

/** From old to new, of courses and of team courses. */
const claims = defineTable((db): Claim[] => {
  const { all } = users(db)
  return GIVEN_BEFORE.flatMap(({ courseId, giver, friends }) =>
    friends.map((friend, i) => ({
      courseId,
      giverId: all[giver].userId,
      userId: all[friend].userId,
      taken: db.now() - (friends.length - i) * 17.3 * HOUR,
    })),
  )
})

export const claimsOn = (db: Database, giverId: number, courseId: number) =>
  claims(db).filter((one) => one.giverId === giverId && one.courseId === courseId)

export const wasGiven = (db: Database, userId: number | undefined, courseId: number) =>
  claims(db).some((one) => one.userId === userId && one.courseId === courseId)

/** A gift can't be given on. */
export function mayGive(db: Database, user: User | undefined, course: Lesson): boolean {
  const status = buyStatus(db, user, course)
  return !course.isFree && status !== 'MEMBER' && !(status === 'SINGLE' && wasGiven(db, user?.userId, course.id))
}

/** `hasIt`: the caller can study the course without the gift. */
export function takePlace({ db, requireUser }: Call, giver: User, courseId: number, hasIt: boolean) {
  const { userId } = requireUser()
  if (userId === giver.userId) rejectRequest('不能领取自己赠送的课程')
  if (wasGiven(db, userId, courseId)) rejectRequest('每人限领一份')
  if (hasIt) rejectRequest('您已拥有该课程，把名额留给朋友吧')
  if (claimsOn(db, giver.userId, courseId).length >= PLACES) rejectRequest('赠送名额已被抢光')
  claims(db).push({ courseId, giverId: giver.userId, userId, taken: db.now() })
}
