import { TIP_RESOURCE } from '../../../src/apis/records/circle'
import { defineTable, type Database } from '../../core/database'
import { rejectRequest, type Call } from '../../core/endpoints'
import { buyWithCoins, onOrderPaid, placeOrder, type Order } from '../payment/orders'
import { readers } from './people'
import type { UserText } from './post'
import { circle, getComment, getPost } from './posts'
import { getWriter, type WriterName } from './writers'

/** Users tip the authors of posts and comments. A tip is an order of the kind `tip`; it counts once it is paid. */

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

export const tips = defineTable<Tip[]>((db) => {
  const [welcomePost, sleepPost, , helpPost] = circle(db).posts
  const [answer] = helpPost.comments
  const [firstComment] = welcomePost.comments
  const getUsers = (...names: WriterName[]) => names.map((name) => getWriter(db, name))

  const createTips = (
    tippers: Array<{ userId: number }>,
    targetKind: string,
    targetId: number,
    { userId: toUserId, writtenAt }: UserText,
  ): Tip[] =>
    tippers.map(({ userId }, index) => {
      // The tips are spread evenly over the time since the text was written.
      const paidAt = Math.round(writtenAt + ((db.now() - writtenAt) * (index + 1)) / (tippers.length + 2))
      return { targetKind, targetId, toUserId, userId, cents: 200, paidAt }
    })
  return [
    ...createTips(
      [...getUsers('小鹿妈妈'), ...readers.slice(0, MAX_TIPS - 1)],
      'post',
      welcomePost.postId,
      welcomePost,
    ),
    ...createTips(getUsers('糖糖妈', '向日葵', '橙子妈妈'), 'post', sleepPost.postId, sleepPost),
    ...createTips(getUsers('糖糖妈', '小鹿妈妈'), 'comment', answer.commentId, answer),
    ...createTips(getUsers('林老师'), 'comment', firstComment.commentId, firstComment),
  ]
})

export const getTips = (db: Database, targetKind: string, targetId: number) =>
  tips(db).filter((tip) => tip.targetKind === targetKind && tip.targetId === targetId)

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
  return createOrder(call, { kind: 'tip', subject: id, title, price: cents, details: { targetKind: kind, toUserId } })
}

onOrderPaid('tip', ({ db, order: { userId, subject, price, details } }) => {
  tips(db).push({
    targetKind: String(details.targetKind),
    targetId: subject,
    toUserId: Number(details.toUserId) || undefined,
    userId,
    cents: price,
    paidAt: db.now(),
  })
})
