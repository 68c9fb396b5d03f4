/** Some chat lessons are locked until enough friends have opened them through a link that the user has shared. */

import { defineTable } from '../core/database'
import type { Call } from '../core/endpoints'
import { getWriter, type WriterName } from '../database/circle/writers'
import type { ChatLesson } from './lessons'

/** A friend has opened a lesson through a user's link. */
interface FriendVisit {
  lessonId: number
  /** The user who has shared the link. */
  sharerId: number
  friendId: number
}

const getFriendVisits = defineTable((db): FriendVisit[] => {
  const createVisit = (lessonId: number, sharer: WriterName, friend: WriterName): FriendVisit => ({
    lessonId,
    sharerId: getWriter(db, sharer).userId,
    friendId: getWriter(db, friend).userId,
  })
  // The user 小鹿妈妈 needs more friends for lesson 804, and has unlocked lesson 805.
  return [
    createVisit(804, '小鹿妈妈', '豆豆的外婆'),
    createVisit(804, '小鹿妈妈', '向日葵'),
    createVisit(805, '小鹿妈妈', '糖糖妈'),
    createVisit(805, '小鹿妈妈', '大海爸爸'),
  ]
})

/** Returns the ids of the friends who have opened the lesson through the current user's link. */
export const getFriendIds = ({ db, user }: Call, { id }: ChatLesson): number[] =>
  getFriendVisits(db)
    .filter(({ lessonId, sharerId }) => lessonId === id && sharerId === user?.userId)
    .map(({ friendId }) => friendId)

/** Returns how many more friends have to open the lesson. 0 if the lesson isn't locked. */
export const countMissingFriends = (call: Call, lesson: ChatLesson) =>
  Math.max(0, (lesson.requiredFriendCount ?? 0) - getFriendIds(call, lesson).length)

/**
 * Records that the current user has opened the lesson through the sharer's link. Each friend counts only once for each
 * lesson. Guests, and users who open their own link, don't count.
 */
export function addFriendVisit({ db, user }: Call, lessonId: number, sharerId: number) {
  if (!user || !sharerId || sharerId === user.userId) return
  const isKnown = getFriendVisits(db).some(
    (visit) => visit.lessonId === lessonId && visit.sharerId === sharerId && visit.friendId === user.userId,
  )
  if (!isKnown) getFriendVisits(db).push({ lessonId, sharerId, friendId: user.userId })
}
