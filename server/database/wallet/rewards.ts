/**
 * What users earn when others order something through their link, or send them a tip. Some users earn money, and all
 * others health beans. These rewards aren't stored: they are calculated from the orders and tips whenever an endpoint
 * needs them.
 */

import { WALLET_ENTRY_TYPE } from '../../../src/apis/records/wallet'
import { defineTable, type Database } from '../../core/database'
import { sumBy } from '../../core/lists'
import { DAY } from '../../core/time'
import { findUser, getSeedUser } from '../../core/users'
import { isRewardedInMoney } from '../account/roles'
import { findForum } from '../circle/forums'
import { getAllPosts } from '../circle/posts'
import { getAllTips, type Tip } from '../circle/tips'
import { getOrders, getAmountDue, onOrderPaid, type Order } from '../payment/orders'
import { findRecentPromoter } from '../referral/promoterLinks'
import { calculateReward, entryTypeByOrderKind } from './rewardRates'
import { PLATFORM_REWARDS } from './seeds'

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
  /** For rewards without a buyer, this is the user who has earned the reward. */
  buyerId: number
  title: string
  picture?: string
  /** For tips in the circle. */
  forumName?: string
  earnedAt: number
  /** The reward can't be withdrawn yet, because the buyer could still get the money back. */
  isPending?: boolean
}

/** For this long after the payment, buyers can get their money back. */
const REFUND_PERIOD_MS = 7 * DAY

export const sumCents = (rewards: Array<{ cents: number }>) => sumBy(rewards, ({ cents }) => cents)

/**
 * Returns whether a buyer has added the platform in WeCom (企业微信), the WeChat for companies. Promoters can't withdraw
 * the rewards for the orders of other buyers.
 */
export function isWecomCustomer(db: Database, userId: number): boolean {
  const hasAccount = findUser(db, userId) !== undefined
  if (hasAccount) return true
  // All other buyers are readers of the circle. In the seed data, one in eight of them isn't a customer.
  return userId % 8 !== 6
}

/** Returns a user's rewards in beans, the newest first. */
export const getBeanRewards = (db: Database, userId: number) =>
  getRewards(db, userId).filter(({ isInBeans }) => isInBeans)

/** Returns a user's rewards in money, the newest first. */
export const getMoneyRewards = (db: Database, userId: number) =>
  getRewards(db, userId).filter(({ isInBeans }) => !isInBeans)

function getRewards(db: Database, userId: number): Reward[] {
  const isInBeans = !isRewardedInMoney(db, userId)
  return [
    ...getOrderRewards(db, userId, isInBeans),
    ...getTipRewards(db, userId, isInBeans),
    ...getPlatformRewards(db).filter(({ earnerId }) => earnerId === userId),
  ].sort((a, b) => b.earnedAt - a.earnedAt)
}

// Rewards for orders

function getOrderRewards(db: Database, userId: number, isInBeans: boolean): Reward[] {
  const promotedOrders = getOrders(db).filter(
    (order) => order.state === 'paid' && entryTypeByOrderKind.has(order.kind) && getEarnerId(order) === userId,
  )
  return promotedOrders.flatMap((order) => createOrderRewards(db, order, isInBeans))
}

/** Nobody earns anything on their own orders. */
const getEarnerId = ({ promoteId, userId }: Order) => (promoteId === userId ? undefined : promoteId)

/** There is no reward for the delivery costs. */
const calculateOrderReward = (order: Order) =>
  calculateReward(order.kind, getAmountDue(order) - Number(order.details.freightCents ?? 0))

/** Returns the reward for an order, and a second one that takes it back if the order was refunded. */
function createOrderRewards(db: Database, order: Order, isInBeans: boolean): Reward[] {
  const cents = calculateOrderReward(order)
  if (!cents) return []

  const { orderNo, userId: buyerId, title, picture, details } = order
  const paidAt = order.paidAt!
  const isSettled = paidAt + REFUND_PERIOD_MS <= db.now() || getSettledOrderIds(db).has(order.id)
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
    isPending: !isInBeans && !isSettled, // Users can spend beans at once.
  }
  if (!details.refundedAt) return [reward]
  return [reward, { ...reward, key: `${orderNo}-refund`, cents: -cents, earnedAt: Number(details.refundedAt) }]
}

/** Orders whose rewards can be withdrawn before the end of the refund period. */
const getSettledOrderIds = defineTable(() => new Set<number>())

/** For tests: the reward for this order can be withdrawn from now on. */
export function settleReward(db: Database, order: Order) {
  getSettledOrderIds(db).add(order.id)
}

// Rewards for tips

function getTipRewards(db: Database, userId: number, isInBeans: boolean): Reward[] {
  // Tips are numbered by their position among those of all users. GE stands for 感恩, the app's word for tips.
  const numberedTips = getAllTips(db).map((tip, index) => ({ tip, orderNo: `GE${100_001 + index}` }))
  return numberedTips
    .filter(({ tip }) => tip.receiverId === userId)
    .map(({ tip, orderNo }) => ({
      ...describeTip(db, tip),
      key: orderNo,
      orderNo,
      isInBeans,
      cents: tip.cents,
      paidCents: tip.cents,
      buyerId: tip.senderId,
      earnedAt: tip.paidAt,
    }))
}

function describeTip(db: Database, tip: Tip): Pick<Reward, 'type' | 'title' | 'picture' | 'forumName'> {
  if (tip.targetKind === 'chatLesson') {
    return { type: WALLET_ENTRY_TYPE.LESSON_TIP, title: '互动学习的感恩', picture: '/static/cover/talk-1.png' }
  }
  const forum = findForum(findTippedPost(db, tip)?.forumId)
  const forumName = forum?.forumName ?? '学习圈'
  const picture = `/static/cover/${forum?.pictureName ?? 'talk'}-1.png`
  return { type: WALLET_ENTRY_TYPE.CIRCLE_TIP, title: `${forumName}里的感恩`, picture, forumName }
}

/** The tip may be for the post itself, or for a comment below it. */
function findTippedPost(db: Database, { targetKind, targetId }: Tip) {
  const posts = getAllPosts(db)
  if (targetKind === 'post') return posts.find(({ postId }) => postId === targetId)
  return posts.find(({ comments }) => comments.some(({ commentId }) => commentId === targetId))
}

// Rewards from the platform

const getPlatformRewards = defineTable((db) =>
  PLATFORM_REWARDS.map(({ user, daysAgo, ...reward }, index): Reward & { earnerId: number } => {
    const earnerId = getSeedUser(db, user).userId
    const orderNo = `JL${100_001 + index}` // JL stands for 奖励, a reward.
    return {
      ...reward,
      key: orderNo,
      orderNo,
      paidCents: 0,
      earnerId,
      buyerId: earnerId,
      earnedAt: db.now() - daysAgo * DAY,
    }
  }),
)

// When an order is paid

/**
 * The app sends no promoter with team orders and with orders that are paid with coins. Their promoter is the user whose
 * link the buyer opened shortly before the order.
 */
function assignPromoter(db: Database, order: Order) {
  const canLackPromoter = order.kind === 'team' || order.coins !== undefined
  if (canLackPromoter) order.promoteId ??= findRecentPromoter(db, order.userId, order.createdAt)
}

/** Users can spend rewards in beans at once, so these are also added to their balance. */
function addToBeans(db: Database, userId: number | undefined, cents: number) {
  const user = findUser(db, userId)
  if (user && !isRewardedInMoney(db, user.userId)) user.beans += cents
}

for (const kind of entryTypeByOrderKind.keys()) {
  onOrderPaid(kind, ({ db, order }) => {
    assignPromoter(db, order)
    addToBeans(db, getEarnerId(order), calculateOrderReward(order))
  })
}
onOrderPaid('tip', ({ db, order }) => addToBeans(db, Number(order.details.receiverId), order.price))
