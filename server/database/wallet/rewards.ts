import { ENTRY } from '../../../src/apis/records/wallet'
import { earnsMoney } from '../account/standing'
import { findForum } from '../circle/forums'
import { circle } from '../circle/posts'
import { tips, type Tip } from '../circle/tips'
import { findUser, getSeedUser } from '../../core/users'
import { DAY } from '../../core/time'
import { defineTable, type Database } from '../../core/database'
import { getAllOrders, getCashCents, onOrderPaid, type Order } from '../payment/orders'
import { findRecentPromoter } from '../referral/fans'
import { GRANTS } from './seeds'

/** What a user earns when others order something or send a tip. Rewards aren't stored, but derived from the orders and tips. */
export interface Reward {
  key: string
  orderNo: string
  /** One of `ENTRY`. */
  type: number
  inBeans: boolean
  /** Negative if the reward of a sale was taken back after a refund. */
  cents: number
  /** What the buyer paid. */
  paid: number
  buyerId: number
  title: string
  picture?: string
  forumName?: string
  time: number
  /** Money can't be withdrawn until the buyer can no longer return the order. */
  pending?: boolean
}

/** By the kind of the order. Orders of the shop's web site have the kind `mallGoods`. */
export const ENTRY_TYPES = new Map<string, number>([
  ['column', ENTRY.COLUMN],
  ['course', ENTRY.COURSE],
  ['vip', ENTRY.VIP],
  ['team', ENTRY.TEAM],
  ['goods', ENTRY.GOODS],
  ['mallGoods', ENTRY.GOODS],
])

/** In cents. This part of each online course is donated. */
const DONATION = 800
const SHARE = { ONLINE: 0.3, GOODS: 0.05 }
const PENDING_MS = 7 * DAY

/** Some readers aren't customers, so that the rewards for their orders can't be withdrawn. */
export const isWecomCustomer = (db: Database, userId: number) => Boolean(findUser(db, userId)) || userId % 8 !== 6

export const calculateReward = (kind: string, paid: number) =>
  Math.round(ENTRY_TYPES.get(kind) === ENTRY.GOODS ? paid * SHARE.GOODS : Math.max(0, paid - DONATION) * SHARE.ONLINE)

/** There is no reward for the freight. */
const calculateOrderReward = (order: Order) =>
  calculateReward(order.kind, getCashCents(order) - Number(order.details.freight ?? 0))

const settledEarly = defineTable(() => new Set<number>())
/** For tests: the reward of this order isn't pending any more. */
export const settleReward = (db: Database, order: Order) => void settledEarly(db).add(order.id)

const getEarnerId = ({ promoteId, userId }: Order) => (promoteId === userId ? undefined : promoteId)

function toOrderRewards(db: Database, order: Order, inBeans: boolean): Reward[] {
  const { id, orderNo, kind, userId: buyerId, title, picture, details } = order
  const paid = getCashCents(order)
  const cents = calculateOrderReward(order)
  const time = order.paidAt!
  const pending = !inBeans && time + PENDING_MS > db.now() && !settledEarly(db).has(id)
  const type = ENTRY_TYPES.get(kind)!
  const sale = { key: orderNo, orderNo, type, inBeans, cents, paid, buyerId, title, picture, time, pending }
  if (!cents) return []
  return details.refunded
    ? [sale, { ...sale, key: `${orderNo}-refund`, cents: -cents, time: Number(details.refunded) }]
    : [sale]
}

function toTipReward(
  db: Database,
  { targetKind, targetId, cents, userId: buyerId, paidAt: time }: Tip,
  place: number,
  inBeans: boolean,
): Reward {
  const post = circle(db).posts.find(({ postId, comments }) =>
    targetKind === 'post'
      ? postId === targetId
      : targetKind === 'comment' && comments.some(({ commentId }) => commentId === targetId),
  )
  const forum = findForum(post?.forumId)
  const orderNo = `GE${100_001 + place}`
  const forumName = forum?.forumName ?? '学习圈'
  const about =
    targetKind === 'chatLesson'
      ? { type: ENTRY.LESSON_TIP, title: '互动学习的感恩' }
      : { type: ENTRY.CIRCLE_TIP, forumName, title: `${forumName}里的感恩` }
  const picture = `/static/cover/${forum?.pictureName ?? 'talk'}-1.png`
  return { ...about, key: orderNo, orderNo, inBeans, cents, paid: cents, buyerId, picture, time }
}

const grants = defineTable((db) =>
  GRANTS.map(({ place, daysAgo, ...grant }, i): Reward => {
    const orderNo = `JL${100_001 + i}`
    const time = db.now() - daysAgo * DAY
    return { ...grant, key: orderNo, orderNo, paid: 0, buyerId: getSeedUser(db, place).userId, time }
  }),
)

/** The newest reward is the first. */
function rewardsOf(db: Database, userId: number): Reward[] {
  const inBeans = !earnsMoney(db, userId)
  const sales = getAllOrders(db).filter(
    (order) => order.state === 'paid' && ENTRY_TYPES.has(order.kind) && getEarnerId(order) === userId,
  )
  return [
    ...sales.flatMap((order) => toOrderRewards(db, order, inBeans)),
    ...tips(db).flatMap((tip, place) => (tip.toUserId === userId ? [toTipReward(db, tip, place, inBeans)] : [])),
    ...grants(db).filter(({ buyerId }) => buyerId === userId),
  ].sort((a, b) => b.time - a.time)
}

export const getBeanRewards = (db: Database, userId: number) => rewardsOf(db, userId).filter((one) => one.inBeans)
export const getMoneyRewards = (db: Database, userId: number) => rewardsOf(db, userId).filter((one) => !one.inBeans)

// Rewards in beans are added to the balance, because the user can spend them at once.
function payInBeans(db: Database, userId: number | undefined, cents: number) {
  const user = findUser(db, userId)
  if (user && !earnsMoney(db, user.userId)) user.beans += cents
}

/** For these orders the app sends no promoter. So the promoter is the user whose link the buyer has just opened. */
const hasNoPromoterField = ({ kind, coins }: Order) => kind === 'team' || coins !== undefined

for (const kind of ENTRY_TYPES.keys())
  onOrderPaid(kind, ({ db, order }) => {
    if (hasNoPromoterField(order)) order.promoteId ??= findRecentPromoter(db, order.userId, order.createdAt)
    payInBeans(db, getEarnerId(order), calculateOrderReward(order))
  })
onOrderPaid('tip', ({ db, order }) => payInBeans(db, Number(order.details.toUserId), order.price))
