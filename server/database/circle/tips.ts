/**
 * Users tip the authors of posts and comments. The app and the server call a tip "gratitude" (感恩). It is an order of
 * the kind `tip`, and counts once the order is paid.
 */

import { TIP_RESOURCE } from '../../../src/apis/records/tips'
import { defineTable, type Database } from '../../core/database'
import { rejectRequest, type Call } from '../../core/endpoints'
import { buyWithCoins, onOrderPaid, placeOrder, type Order } from '../payment/orders'
import { readers } from './people'
import type { UserText } from './post'
import { getComment } from './comments'
import { getPost } from './posts'
import { getWriter, type WriterName } from './writers'

/** What a tip is for: a post, a comment, or something that another feature has registered with `registerTipTarget`. */
interface TipTarget {
  kind: string
  id: number
  /** The title of the order. */
  title: string
  /** If missing, the app sends the id of the receiver with the request. */
  receiverId?: number
}

export interface Tip {
  targetKind: string
  targetId: number
  receiverId?: number
  senderId: number
  cents: number
  paidAt: number
}

/** A post or comment can get this many tips, from all users together. The endpoints check the limit. */
export const MAX_TIPS_PER_TARGET = 100

// Posts of the seed data, see `initialPosts.ts`.
const WELCOME_POST_ID = 80_001
const SLEEP_POST_ID = 80_002
const HELP_POST_ID = 80_004
const SEED_TIP_CENTS = 200

export const getAllTips = defineTable<Tip[]>((db) => {
  const getUserIds = (...names: WriterName[]) => names.map((name) => getWriter(db, name).userId)

  /** Spreads the tips evenly over the time since the text was written. */
  function createTips(targetKind: string, targetId: number, text: UserText, senderIds: number[]): Tip[] {
    const interval = (db.now() - text.writtenAt) / (senderIds.length + 1)
    return senderIds.map((senderId, index) => {
      const paidAt = Math.round(text.writtenAt + interval * (index + 1))
      return { targetKind, targetId, receiverId: text.userId, senderId, cents: SEED_TIP_CENTS, paidAt }
    })
  }
  const createPostTips = (postId: number, senderIds: number[]) =>
    createTips('post', postId, getPost(db, postId), senderIds)
  function createFirstCommentTips(postId: number, senderIds: number[]) {
    const [comment] = getPost(db, postId).comments
    return createTips('comment', comment.commentId, comment, senderIds)
  }

  const readerIds = readers.map(({ userId }) => userId)
  return [
    // This post has reached the limit.
    ...createPostTips(WELCOME_POST_ID, [...getUserIds('小鹿妈妈'), ...readerIds.slice(0, MAX_TIPS_PER_TARGET - 1)]),
    ...createPostTips(SLEEP_POST_ID, getUserIds('糖糖妈', '向日葵', '橙子妈妈')),
    ...createFirstCommentTips(HELP_POST_ID, getUserIds('糖糖妈', '小鹿妈妈')),
    ...createFirstCommentTips(WELCOME_POST_ID, getUserIds('林老师')),
  ]
})

export const getTips = (db: Database, targetKind: string, targetId: number) =>
  getAllTips(db).filter((tip) => tip.targetKind === targetKind && tip.targetId === targetId)

// What users can tip for

type FindTipTarget = (call: Call) => TipTarget
/** The keys are the fields in which requests may contain the id of the target. */
const targetFinders = new Map<string, FindTipTarget>()

/**
 * Lets users tip for something else, whose id the app sends in `field`:
 *
 *     registerTipTarget('learnId', ({ fields }) => {
 *       const { id, title } = getLesson(fields.learnId)
 *       return { kind: 'chatLesson', id, title }
 *     })
 */
export function registerTipTarget(field: string, findTarget: FindTipTarget) {
  targetFinders.set(field, findTarget)
}

registerTipTarget('resourceId', ({ db, fields: { resourceType, resourceId } }) => {
  const id = Number(resourceId)
  switch (Number(resourceType)) {
    case TIP_RESOURCE.POST:
      return { kind: 'post', id, title: '感恩帖子', receiverId: getPost(db, id).userId }
    case TIP_RESOURCE.COMMENT:
      return { kind: 'comment', id, title: '感恩评论', receiverId: getComment(db, id).comment.userId }
    default:
      return rejectRequest('感恩的内容不存在')
  }
})

export function getTipTarget(call: Call): TipTarget {
  for (const [field, findTarget] of targetFinders) {
    if (call.fields[field]) return findTarget(call)
  }
  return rejectRequest('感恩的内容不存在')
}

// Orders

/** On iPhones, the user pays with coins at once. On other phones, the user pays the order afterwards. */
export function placeTipOrder(call: Call, cents: number): Order {
  const { kind, id, title, receiverId } = getTipTarget(call)
  const toUserId = receiverId ?? Number(call.fields.byUserId)
  const order = { kind: 'tip', productId: id, title, price: cents, details: { targetKind: kind, toUserId } } as const
  const isIphone = call.platform === 'I'
  return isIphone ? buyWithCoins(call, order) : placeOrder(call, order)
}

onOrderPaid('tip', ({ db, order: { userId, productId, price, details } }) => {
  getAllTips(db).push({
    targetKind: String(details.targetKind),
    targetId: productId,
    receiverId: Number(details.toUserId) || undefined,
    senderId: userId,
    cents: price,
    paidAt: db.now(),
  })
})
