/** What users can tip for, and the orders with which they pay. A tip counts once its order is paid. */

import { TIP_RESOURCE } from '../../../src/apis/records/tips'
import { throwRejection, type Call } from '../../core/endpoints'
import { buyWithCoins } from '../payment/coinOrders'
import { onOrderPaid, placeOrder, type Order } from '../payment/orders'
import { getComment } from './comments'
import { getPost } from './posts'
import { getAllTips } from './tips'

/** What a tip is for: a post, a comment, or something that another feature has registered with `registerTipTarget`. */
interface TipTarget {
  kind: string
  id: number
  /** The title of the order. */
  title: string
  /** Missing if the app sends the id of the receiver with the request. */
  receiverId?: number
}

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
      return throwRejection('感恩的内容不存在')
  }
})

export function getRequestedTipTarget(call: Call): TipTarget {
  for (const [field, findTarget] of targetFinders) {
    if (call.fields[field]) return findTarget(call)
  }
  return throwRejection('感恩的内容不存在')
}

/**
 * Places the order for a tip. On iPhones, it is immediately paid with coins. On other phones, the user pays the order
 * afterwards.
 */
export function placeTipOrder(call: Call, { kind, id, title, receiverId }: TipTarget, cents: number): Order {
  const order = {
    kind: 'tip',
    productId: id,
    title,
    price: cents,
    // In spite of its name, `byUserId` is the user who receives the tip.
    details: { targetKind: kind, receiverId: receiverId ?? Number(call.fields.byUserId) },
  } as const
  const isIphone = call.platform === 'I'
  return isIphone ? buyWithCoins(call, order) : placeOrder(call, order)
}

onOrderPaid('tip', ({ db, order: { userId, productId, price, details } }) => {
  getAllTips(db).push({
    targetKind: String(details.targetKind),
    targetId: productId,
    receiverId: Number(details.receiverId) || undefined,
    senderId: userId,
    cents: price,
    paidAt: db.now(),
  })
})
