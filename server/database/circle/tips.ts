/**
 * The tips that users have given the authors of posts and comments. The app and the server call a tip "gratitude"
 * (感恩).
 */

import { defineTable, type Database } from '../../core/database'
import { readers } from './people'
import type { UserText } from './post'
import { getAllPosts } from './posts'
import { getWriter, type WriterName } from './writers'

export interface Tip {
  /** `post`, `comment`, or the `kind` of a target that another feature has registered with `registerTipTarget`. */
  targetKind: string
  targetId: number
  receiverId?: number
  senderId: number
  cents: number
  paidAt: number
}

/** This many users can tip for the same post or comment. The endpoints check the limit. */
export const MAX_TIPPERS = 100

export const getAllTips = defineTable(createSeedTips)

/** Returns the ids of the users who have tipped for something. Users who have tipped several times appear once. */
export function getTipperIds(db: Database, targetKind: string, targetId: number): number[] {
  const tips = getAllTips(db).filter((tip) => tip.targetKind === targetKind && tip.targetId === targetId)
  return [...new Set(tips.map(({ senderId }) => senderId))]
}

// Seed data

// The ids of posts in `initialPosts.ts`.
const WELCOME_POST_ID = 80_001
const SLEEP_POST_ID = 80_002
const HELP_POST_ID = 80_004

const SEED_TIP_CENTS = 200

function createSeedTips(db: Database): Tip[] {
  const getUserIds = (...names: WriterName[]) => names.map((name) => getWriter(db, name).userId)
  const readerIds = readers.map(({ userId }) => userId)
  return [
    // This post has reached the limit.
    ...createPostTips(db, WELCOME_POST_ID, [...getUserIds('小鹿妈妈'), ...readerIds.slice(0, MAX_TIPPERS - 1)]),
    ...createPostTips(db, SLEEP_POST_ID, getUserIds('糖糖妈', '向日葵', '橙子妈妈')),
    ...createCommentTips(db, HELP_POST_ID, '林老师', getUserIds('糖糖妈', '小鹿妈妈')),
    ...createCommentTips(db, WELCOME_POST_ID, '小鹿妈妈', getUserIds('林老师')),
  ]
}

/**
 * Finds a post of the seed data, even if it is hidden. A moderator may have hidden it before a request used the tips
 * for the first time.
 */
const findSeedPost = (db: Database, id: number) => getAllPosts(db).find(({ postId }) => postId === id)!

const createPostTips = (db: Database, postId: number, senderIds: number[]) =>
  createTips(db, { targetKind: 'post', targetId: postId, text: findSeedPost(db, postId), senderIds })

/** Creates tips for the first comment of an author. */
function createCommentTips(db: Database, postId: number, authorName: WriterName, senderIds: number[]): Tip[] {
  const author = getWriter(db, authorName)
  const comment = findSeedPost(db, postId).comments.find(({ userId }) => userId === author.userId)
  if (!comment) return [] // The comment has been deleted.
  return createTips(db, { targetKind: 'comment', targetId: comment.commentId, text: comment, senderIds })
}

interface SeedTips extends Pick<Tip, 'targetKind' | 'targetId'> {
  text: UserText
  senderIds: number[]
}

/** Spreads the tips evenly over the time since the text was written. */
function createTips(db: Database, { targetKind, targetId, text, senderIds }: SeedTips): Tip[] {
  const interval = (db.now() - text.writtenAt) / (senderIds.length + 1)
  return senderIds.map((senderId, index) => {
    const paidAt = Math.round(text.writtenAt + interval * (index + 1))
    return { targetKind, targetId, receiverId: text.userId, senderId, cents: SEED_TIP_CENTS, paidAt }
  })
}
