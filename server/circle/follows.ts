/** Which users follow each other in the learning circle (学习圈), the app's social network. */

import { defineTable, type Database } from '../core/database'
import { readers } from '../database/circle/people'
import { getWriter, type WriterName } from '../database/circle/writers'

interface Follow {
  /** Newer follows have higher ids. */
  id: number
  followerId: number
  followedId: number
}

/** Whom the writers of the seed data follow. 山间清风 follows nobody, to show the empty lists. */
const SEED_FOLLOWS: Array<{ follower: WriterName; followed: WriterName[] }> = [
  { follower: '小鹿妈妈', followed: ['晨晨爸爸', '林老师', '糖糖妈'] },
  { follower: '晨晨爸爸', followed: ['小鹿妈妈', '大海爸爸', '石头爸'] },
  { follower: '暖暖', followed: ['小鹿妈妈', '林老师'] },
  { follower: '向日葵', followed: ['小鹿妈妈'] },
  { follower: '糖糖妈', followed: ['林老师', '橙子妈妈'] },
  { follower: '橙子妈妈', followed: ['小鹿妈妈', '林老师', '糖糖妈'] },
]

/** The newest follow comes first. */
const getFollows = defineTable<Follow[]>((db) => {
  const getUserId = (name: WriterName) => getWriter(db, name).userId
  const mainUserId = getUserId('小鹿妈妈')
  const teacherId = getUserId('林老师')
  const follows = [
    // The main user has more than one page of followers, and more than one page of people whom she follows. She follows
    // most of these readers back, but not all.
    ...readers.slice(0, 24).map(({ userId }) => ({ followerId: userId, followedId: mainUserId })),
    ...readers.slice(4, 24).map(({ userId }) => ({ followerId: mainUserId, followedId: userId })),
    ...readers.map(({ userId }) => ({ followerId: userId, followedId: teacherId })),
    ...SEED_FOLLOWS.flatMap(({ follower, followed }) =>
      followed.map((name) => ({ followerId: getUserId(follower), followedId: getUserId(name) })),
    ),
  ]
  return follows.map((follow) => ({ id: db.createId(), ...follow })).reverse()
})

const findFollow = (db: Database, followerId: number | undefined, followedId: number) =>
  getFollows(db).find((follow) => follow.followerId === followerId && follow.followedId === followedId)

/** Tells whether one user follows another. A guest, who has no id, follows nobody. */
export const isFollowing = (db: Database, followerId: number | undefined, followedId: number) =>
  findFollow(db, followerId, followedId) !== undefined

/** Returns the follows by which the user follows others, the newest first. */
export const getOutgoingFollows = (db: Database, followerId: number) =>
  getFollows(db).filter((follow) => follow.followerId === followerId)

/** Returns the follows by which others follow the user, the newest first. */
export const getIncomingFollows = (db: Database, followedId: number) =>
  getFollows(db).filter((follow) => follow.followedId === followedId)

interface FollowChange extends Pick<Follow, 'followerId' | 'followedId'> {
  shouldFollow: boolean
}

/**
 * Makes a user follow another one, or stop following them. Returns the follow, even if it has just ended, because the
 * server sends its id to the app.
 */
export function setFollow(db: Database, { followerId, followedId, shouldFollow }: FollowChange): Follow {
  const allFollows = getFollows(db)
  const existingFollow = findFollow(db, followerId, followedId)
  if (existingFollow) {
    if (!shouldFollow) allFollows.splice(allFollows.indexOf(existingFollow), 1)
    return existingFollow
  }
  const newFollow = { id: db.createId(), followerId, followedId }
  if (shouldFollow) allFollows.unshift(newFollow)
  return newFollow
}
