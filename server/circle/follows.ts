import { defineTable, type Database } from '../core/database'
import { getOrCreate } from '../core/lists'
import { users } from '../core/users'
import { readers } from '../database/circle/people'

interface Follow {
  id: number
  /** The follower. */
  userId: number
  followedId: number
}

/** Which of the first users follow each other, by their indexes. The user with the index 3 follows nobody, and no forum. */
const SEEDS: Record<number, number[]> = { 0: [1, 7, 8], 1: [0, 9, 13], 2: [0, 7], 5: [0], 8: [7, 11], 11: [0, 7, 8] }

/** The newest first. */
const follows = defineTable<Follow[]>((db) => {
  const getUserId = (index: number | string) => users(db).all[Number(index)].userId
  const pairs = [
    ...readers.slice(0, 24).map(({ userId }) => [userId, getUserId(0)]),
    ...readers.slice(4, 24).map(({ userId }) => [getUserId(0), userId]),
    ...readers.map(({ userId }) => [userId, getUserId(7)]),
    ...Object.entries(SEEDS).flatMap(([follower, followed]) =>
      followed.map((index) => [getUserId(follower), getUserId(index)]),
    ),
  ]
  return pairs.map(([userId, followedId]) => ({ id: db.createId(), userId, followedId })).reverse()
})

export const findFollow = (db: Database, userId: number | undefined, followedId: number) =>
  follows(db).find((follow) => follow.userId === userId && follow.followedId === followedId)

/** Whom a user follows. */
export const getFollowed = (db: Database, userId: number) => follows(db).filter((follow) => follow.userId === userId)
export const getFollowers = (db: Database, userId: number) =>
  follows(db).filter((follow) => follow.followedId === userId)

/** Starts or ends a follow, and returns it. */
export function setFollow(db: Database, userId: number, followedId: number, isFollowing: boolean): Follow {
  const allFollows = follows(db)
  const existingFollow = findFollow(db, userId, followedId)
  const follow = existingFollow ?? { id: db.createId(), userId, followedId }
  if (isFollowing && !existingFollow) allFollows.unshift(follow)
  if (!isFollowing && existingFollow) allFollows.splice(allFollows.indexOf(existingFollow), 1)
  return follow
}

const forumFollows = defineTable((db) => new Map([[users(db).all[0].userId, new Set([2, 3, 5])]]))

/** The ids of the forums that a user follows. Callers change the set to follow or leave a forum. */
export const getFollowedForums = (db: Database, userId: number): Set<number> =>
  getOrCreate(forumFollows(db), userId, () => new Set())
