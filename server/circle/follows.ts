import { defineTable, type Database } from '../core/database'
import { getOrCreate } from '../core/lists'
import { readers } from '../database/circle/people'
import { getWriter, type WriterName } from '../database/circle/writers'
import { FORUM } from '../database/circle/forums'

/** Whom and what users follow in the learning circle (学习圈), the app's social network: other users, and forums. */

interface Follow {
  /** Newer follows have higher ids. */
  id: number
  /** The follower. */
  userId: number
  followedId: number
}

/** Whom the writers of the seed data follow. 山间清风 follows nobody, and no forum. */
const WRITERS_FOLLOWS: Array<{ follower: WriterName; followed: WriterName[] }> = [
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
  const firstUserId = getUserId('小鹿妈妈')
  const teacherId = getUserId('林老师')
  const pairs = [
    // The first user has 24 followers, and follows 20 of them.
    ...readers.slice(0, 24).map(({ userId }) => ({ userId, followedId: firstUserId })),
    ...readers.slice(4, 24).map(({ userId }) => ({ userId: firstUserId, followedId: userId })),
    ...readers.map(({ userId }) => ({ userId, followedId: teacherId })),
    ...WRITERS_FOLLOWS.flatMap(({ follower, followed }) =>
      followed.map((name) => ({ userId: getUserId(follower), followedId: getUserId(name) })),
    ),
  ]
  return pairs.map((pair) => ({ id: db.createId(), ...pair })).reverse()
})

export const findFollow = (db: Database, userId: number | undefined, followedId: number) =>
  getFollows(db).find((follow) => follow.userId === userId && follow.followedId === followedId)

/** Returns a follow for everybody whom the user follows. */
export const getFollowed = (db: Database, userId: number) => getFollows(db).filter((follow) => follow.userId === userId)
/** Returns a follow for everybody who follows the user. */
export const getFollowers = (db: Database, userId: number) =>
  getFollows(db).filter((follow) => follow.followedId === userId)

/** Makes a user follow another user, or stop following them. Returns the follow that was started or ended. */
export function setFollow(db: Database, userId: number, followedId: number, isFollowing: boolean): Follow {
  const allFollows = getFollows(db)
  const existingFollow = findFollow(db, userId, followedId)
  const follow = existingFollow ?? { id: db.createId(), userId, followedId }
  if (isFollowing && !existingFollow) allFollows.unshift(follow)
  if (!isFollowing && existingFollow) allFollows.splice(allFollows.indexOf(existingFollow), 1)
  return follow
}

const getAllFollowedForums = defineTable(
  (db) => new Map([[getWriter(db, '小鹿妈妈').userId, new Set<number>([FORUM.SLEEP, FORUM.FEELINGS, FORUM.HELP])]]),
)

/** The ids of the forums that a user follows. Callers change the set when the user follows or leaves a forum. */
export const getFollowedForums = (db: Database, userId: number): Set<number> =>
  getOrCreate(getAllFollowedForums(db), userId, () => new Set())
