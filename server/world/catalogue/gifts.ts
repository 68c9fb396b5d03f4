import { refuse, type Call } from '../../core/family'
import { members, type Member } from '../../core/members'
import { HOUR } from '../../core/time'
import { slice, type World } from '../../core/world'
import type { Piece } from '../lessons/content'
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
const claims = slice((world): Claim[] => {
  const { all } = members(world)
  return GIVEN_BEFORE.flatMap(({ courseId, giver, friends }) =>
    friends.map((friend, i) => ({
      courseId,
      giverId: all[giver].userId,
      userId: all[friend].userId,
      taken: world.now() - (friends.length - i) * 17.3 * HOUR,
    })),
  )
})

export const claimsOn = (world: World, giverId: number, courseId: number) =>
  claims(world).filter((one) => one.giverId === giverId && one.courseId === courseId)

export const wasGiven = (world: World, userId: number | undefined, courseId: number) =>
  claims(world).some((one) => one.userId === userId && one.courseId === courseId)

/** A gift can't be given on. */
export function mayGive(world: World, member: Member | undefined, course: Piece): boolean {
  const status = buyStatus(world, member, course)
  return !course.free && status !== 'MEMBER' && !(status === 'SINGLE' && wasGiven(world, member?.userId, course.id))
}

/** `hasIt`: the caller can study the course without the gift. */
export function takePlace({ world, me }: Call, giver: Member, courseId: number, hasIt: boolean) {
  const { userId } = me()
  if (userId === giver.userId) refuse(1, '不能领取自己赠送的课程')
  if (wasGiven(world, userId, courseId)) refuse(1, '每人限领一份')
  if (hasIt) refuse(1, '您已拥有该课程，把名额留给朋友吧')
  if (claimsOn(world, giver.userId, courseId).length >= PLACES) refuse(1, '赠送名额已被抢光')
  claims(world).push({ courseId, giverId: giver.userId, userId, taken: world.now() })
}
