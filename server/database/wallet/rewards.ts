import { WALLET_ENTRY_TYPE } from '../../../src/apis/records/wallet'
import { defineTable, type Database } from '../../core/database'
import { DAY } from '../../core/time'
import { findUser, getSeedUser } from '../../core/users'
import { isRewardedInMoney } from '../account/roles'
import { findForum } from '../circle/forums'
import { getCircle } from '../circle/posts'
import { getAllTips, type Tip } from '../circle/tips'
import { getOrders, getAmountDue, onOrderPaid, type Order } from '../payment/orders'
import { findRecentPromoter } from '../referral/referrals'
import { calculateReward, entryTypeByOrderKind } from './rewardRates'
import { PLATFORM_REWARDS } from './seeds'

/**
 * What a user earns when others order something through their link, or send them a tip. Some users earn money, and all
 * others health beans. Rewards aren't stored: they are calculated from the orders and tips whenever somebody asks for
 * them.
 */
export interface Reward {
  /** Identifies the reward among those of all users. */
  key: string
  orderNo: string
  /** One of `WALLET_ENTRY_TYPE`. */
  type: number
  isInBeans: boolean
  /** The reward, in cents or in hundredths of a bean. Negative if it was taken back after a refund. */
  cents: number
  /** What the buyer paid. */
  paidCents: number
  buyerId: number
  title: string
  picture?: string
  /** For tips in the circle. */
  forumName?: string
  earnedAt: number
  /** The reward can't be withdrawn yet, because the buyer could still get the money back. */
  isPending?: boolean
}

const PENDING_MS = 7 * DAY

/**
 * WeCom (企业微信) is the WeChat for companies. Some buyers haven't added the platform there, so their promoter can't
 * withdraw the rewards for their orders.
 */
export function isWecomCustomer(db: Database, userId: number): boolean {
  const hasAccount = findUser(db, userId) !== undefined
  return hasAccount || userId % 8 !== 6 // Every eighth of the readers, who have no account, isn't a customer.
}

/** Returns a user's rewards in beans, the newest first. */
export const getBeanRewards = (db: Database, userId: number) =>
  getRewards(db, userId).filter(({ isInBeans }) => isInBeans)

/** Returns a user's rewards in money, the newest first. */
export const getMoneyRewards = (db: Database, userId: number) =>
  getRewards(db, userId).filter(({ isInBeans }) => !isInBeans)

function getRewards(db: Database, userId: number): Reward[] {
  const isInBeans = !isRewardedInMoney(db, userId)
  const promotedOrders = getOrders(db).filter(
    (order) => order.state === 'paid' && entryTypeByOrderKind.has(order.kind) && getEarnerId(order) === userId,
  )
  const tipRewards = getAllTips(db)
    .map((tip, index) => ({ tip, index }))
    .filter(({ tip }) => tip.receiverId === userId)
    .map(({ tip, index }) => createTipReward(db, tip, index, isInBeans))
  return [
    ...promotedOrders.flatMap((order) => createOrderRewards(db, order, isInBeans)),
    ...tipRewards,
    ...getPlatformRewards(db).filter(({ buyerId }) => buyerId === userId),
  ].sort((a, b) => b.earnedAt - a.earnedAt)
}

// Rewards for orders

/** Nobody earns anything on their own orders. */
const getEarnerId = ({ promoteId, userId }: Order) => (promoteId === userId ? undefined : promoteId)

/** There is no reward for the freight. */
const calculateOrderReward = (order: Order) =>
  calculateReward(order.kind, getAmountDue(order) - Number(order.details.freightCents ?? 0))

/** Returns the reward for an order, and a second one that takes it back if the order was refunded. */
function createOrderRewards(db: Database, order: Order, isInBeans: boolean): Reward[] {
  const cents = calculateOrderReward(order)
  if (!cents) return []

  const { orderNo, userId: buyerId, title, picture, details } = order
  const paidAt = order.paidAt!
  const isSettled = paidAt + PENDING_MS <= db.now() || getSettledOrderIds(db).has(order.id)
  const reward: Reward = {
    key: orderNo,
    orderNo,
    type: entryTypeByOrderKind.get(order.kind)!,
    isInBeans,
    cents,
    paidCents: getAmountDue(order),
    buyerId,
    title,
    picture,
    earnedAt: paidAt,
    isPending: !isInBeans && !isSettled,
  }
  if (!details.refundedAt) return [reward]
  return [reward, { ...reward, key: `${orderNo}-refund`, cents: -cents, earnedAt: Number(details.refundedAt) }]
}

const getSettledOrderIds = defineTable(() => new Set<number>())
/** For tests: the reward for this order can be withdrawn from now on. */
export function settleReward(db: Database, order: Order) {
  getSettledOrderIds(db).add(order.id)
}

// Rewards for tips

function createTipReward(db: Database, tip: Tip, tipIndex: number, isInBeans: boolean): Reward {
  const { targetKind, cents, senderId: buyerId, paidAt: earnedAt } = tip
  const forum = findForum(findTippedPost(db, tip)?.forumId)
  const forumName = forum?.forumName ?? '学习圈'
  const orderNo = `GE${100_001 + tipIndex}`
  const subject =
    targetKind === 'chatLesson'
      ? { type: WALLET_ENTRY_TYPE.LESSON_TIP, title: '互动学习的感恩' }
      : { type: WALLET_ENTRY_TYPE.CIRCLE_TIP, title: `${forumName}里的感恩`, forumName }
  const picture = `/static/cover/${forum?.pictureName ?? 'talk'}-1.png`
  return { ...subject, key: orderNo, orderNo, isInBeans, cents, paidCents: cents, buyerId, picture, earnedAt }
}

/** The tip may be for the post itself, or for a comment below it. */
function findTippedPost(db: Database, { targetKind, targetId }: Tip) {
  const { posts } = getCircle(db)
  if (targetKind === 'post') return posts.find(({ postId }) => postId === targetId)
  if (targetKind !== 'comment') return undefined
  return posts.find(({ comments }) => comments.some(({ commentId }) => commentId === targetId))
}

// Rewards from the platform

const getPlatformRewards = defineTable((db) =>
  PLATFORM_REWARDS.map(({ user, daysAgo, ...reward }, index): Reward => {
    const orderNo = `JL${100_001 + index}`
    return {
      ...reward,
      key: orderNo,
      orderNo,
      paidCents: 0,
      buyerId: getSeedUser(db, user).userId, // Nobody has bought anything. The app shows the user's own name.
      earnedAt: db.now() - daysAgo * DAY,
    }
  }),
)

// Users can spend rewards in beans at once, so these are also added to their balance.

function addToBeans(db: Database, userId: number | undefined, cents: number) {
  const user = findUser(db, userId)
  if (user && !isRewardedInMoney(db, user.userId)) user.beans += cents
}

/**
 * For these orders, the app sends no promoter. The promoter is the user whose link the buyer has opened shortly before.
 */
const hasNoPromoterField = ({ kind, coins }: Order) => kind === 'team' || coins !== undefined

for (const kind of entryTypeByOrderKind.keys()) {
  onOrderPaid(kind, ({ db, order }) => {
    if (hasNoPromoterField(order)) order.promoteId ??= findRecentPromoter(db, order.userId, order.createdAt)
    addToBeans(db, getEarnerId(order), calculateOrderReward(order))
  })
}
onOrderPaid('tip', ({ db, order }) => addToBeans(db, Number(order.details.toUserId), order.price))
