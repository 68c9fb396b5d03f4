/** Which forums each user follows in the learning circle (学习圈), the app's social network. */

import { defineTable, type Database } from '../core/database'
import { getOrCreate } from '../core/lists'
import { FORUM } from '../database/circle/forums'
import { getWriter } from '../database/circle/writers'

/** The ids of the forums, by the id of the user. */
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
