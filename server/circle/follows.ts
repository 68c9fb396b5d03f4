/** Whom and what users follow in the learning circle (学习圈), the app's social network: other users, and forums. */

import { defineTable, type Database } from '../core/database'
import { getOrCreate } from '../core/lists'
import { FORUM } from '../database/circle/forums'
import { readers } from '../database/circle/people'
import { getWriter, type WriterName } from '../database/circle/writers'

interface Follow {
  /** Newer follows have higher ids. */
  id: number
  followerId: number
  followedId: number
}

/** Whom the writers of the seed data follow. 山间清风 follows nobody, and no forum, to show the empty lists. */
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
    // Both lists of the main user have more than one page. She follows most of these readers back, but not all.
    ...readers.slice(0, 24).map(({ userId }) => ({ followerId: userId, followedId: mainUserId })),
    ...readers.slice(4, 24).map(({ userId }) => ({ followerId: mainUserId, followedId: userId })),
    ...readers.map(({ userId }) => ({ followerId: userId, followedId: teacherId })),
    ...SEED_FOLLOWS.flatMap(({ follower, followed }) =>
      followed.map((name) => ({ followerId: getUserId(follower), followedId: getUserId(name) })),
    ),
  ]
  return follows.map((follow) => ({ id: db.createId(), ...follow })).reverse()
})

/** Tells whether one user follows another. A guest, who has no id, follows nobody. */
export const isFollowing = (db: Database, followerId: number | undefined, followedId: number) =>
  findFollow(db, followerId, followedId) !== undefined

const findFollow = (db: Database, followerId: number | undefined, followedId: number) =>
  getFollows(db).find((follow) => follow.followerId === followerId && follow.followedId === followedId)

/** For the list of everybody whom a user follows. */
export const getFollowsByFollower = (db: Database, followerId: number) =>
  getFollows(db).filter((follow) => follow.followerId === followerId)

/** For the list of a user's followers. */
export const getFollowsByFollowed = (db: Database, followedId: number) =>
  getFollows(db).filter((follow) => follow.followedId === followedId)

/**
 * Makes a user follow another one, or stop following them. Returns the follow, even if it has just ended, because the
 * server sends its id to the app.
 */
export function setFollow(db: Database, followerId: number, followedId: number, shouldFollow: boolean): Follow {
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

// Forums

/** The ids of the forums that each user follows. */
const getForumIdsByUser = defineTable((db) => {
  const seedForumIds = new Set<number>([FORUM.SLEEP, FORUM.FEELINGS, FORUM.HELP])
  return new Map([[getWriter(db, '小鹿妈妈').userId, seedForumIds]])
})

export const getFollowedForumIds = (db: Database, userId: number): ReadonlySet<number> =>
  getForumIdsByUser(db).get(userId) ?? new Set()

export function setForumFollowed(db: Database, userId: number, forumId: number, isFollowed: boolean) {
  const forumIds = getOrCreate(getForumIdsByUser(db), userId, () => new Set())
  if (isFollowed) forumIds.add(forumId)
  else forumIds.delete(forumId)
}
