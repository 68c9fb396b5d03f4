import { TIP_RESOURCE } from '../../../src/apis/records/tips'
import { defineTable, type Database } from '../../core/database'
import { rejectRequest, type Call } from '../../core/endpoints'
import { buyWithCoins, onOrderPaid, placeOrder, type Order } from '../payment/orders'
import { readers } from './people'
import type { UserText } from './post'
import { getComment, getPost } from './posts'
import { getWriter, type WriterName } from './writers'

/**
 * Users tip the authors of posts and comments. The app and the server call a tip "gratitude" (感恩). It is an order of
 * the kind `tip`, and counts once the order is paid.
 */

/** What a tip is for. Subjects can register other kinds with `registerTipTarget`. */
interface TipTarget {
  kind: string
  id: number
  /** The title of the order. */
  title: string
  /** The user who receives the tip. If missing, the app sends the id along with the order. */
  toUserId?: number
}

export interface Tip {
  targetKind: string
  targetId: number
  toUserId?: number
  /** The user who has tipped. */
  userId: number
  cents: number
  paidAt: number
}

/** After this many tips for the same post or comment, the server accepts no more. */
export const MAX_TIPS = 100

// Posts of the seed data, see `initialPosts.ts`.
const WELCOME_POST_ID = 80_001
const SLEEP_POST_ID = 80_002
const HELP_POST_ID = 80_004
const SEED_TIP_CENTS = 200

export const getAllTips = defineTable<Tip[]>((db) => {
  const getUserIds = (...names: WriterName[]) => names.map((name) => getWriter(db, name).userId)

  /** Spreads the tips evenly over the time since the text was written. */
  const createTips = (targetKind: string, targetId: number, text: UserText, tipperIds: number[]): Tip[] =>
    tipperIds.map((userId, index) => {
      const age = db.now() - text.writtenAt
      const paidAt = Math.round(text.writtenAt + (age * (index + 1)) / (tipperIds.length + 2))
      return { targetKind, targetId, toUserId: text.userId, userId, cents: SEED_TIP_CENTS, paidAt }
    })
  const createPostTips = (postId: number, tipperIds: number[]) =>
    createTips('post', postId, getPost(db, postId), tipperIds)
  const createFirstCommentTips = (postId: number, tipperIds: number[]) => {
    const [comment] = getPost(db, postId).comments
    return createTips('comment', comment.commentId, comment, tipperIds)
  }

  const readerIds = readers.map(({ userId }) => userId)
  return [
    // This post can't get any further tips.
    ...createPostTips(WELCOME_POST_ID, [...getUserIds('小鹿妈妈'), ...readerIds.slice(0, MAX_TIPS - 1)]),
    ...createPostTips(SLEEP_POST_ID, getUserIds('糖糖妈', '向日葵', '橙子妈妈')),
    ...createFirstCommentTips(HELP_POST_ID, getUserIds('糖糖妈', '小鹿妈妈')),
    ...createFirstCommentTips(WELCOME_POST_ID, getUserIds('林老师')),
  ]
})

export const getTips = (db: Database, targetKind: string, targetId: number) =>
  getAllTips(db).filter((tip) => tip.targetKind === targetKind && tip.targetId === targetId)

// What users can tip for

type FindTipTarget = (call: Call) => TipTarget
/** Requests have the id of the target in one of these fields. */
const targetFinders = new Map<string, FindTipTarget>()

/**
 * Lets users tip for something else, whose id the app sends in `field`:
 *
 *     registerTipTarget('learnId', (call) => ({ kind: 'chatLesson', id: lesson.id, title: lesson.title }))
 */
export function registerTipTarget(field: string, findTarget: FindTipTarget) {
  targetFinders.set(field, findTarget)
}

registerTipTarget('resourceId', ({ db, fields: { resourceType, resourceId } }) => {
  const id = Number(resourceId)
  switch (Number(resourceType)) {
    case TIP_RESOURCE.POST:
      return { kind: 'post', id, title: '感恩帖子', toUserId: getPost(db, id).userId }
    case TIP_RESOURCE.COMMENT:
      return { kind: 'comment', id, title: '感恩评论', toUserId: getComment(db, id).comment.userId }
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
  const { kind, id, title, toUserId = Number(call.fields.byUserId) } = getTipTarget(call)
  const createOrder = call.platform === 'I' ? buyWithCoins : placeOrder
  return createOrder(call, { kind: 'tip', productId: id, title, price: cents, details: { targetKind: kind, toUserId } })
}

onOrderPaid('tip', ({ db, order: { userId, productId, price, details } }) => {
  getAllTips(db).push({
    targetKind: String(details.targetKind),
    targetId: productId,
    toUserId: Number(details.toUserId) || undefined,
    userId,
    cents: price,
    paidAt: db.now(),
  })
})
