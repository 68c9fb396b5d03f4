/**
 * All that users of the mock server earn: rewards for the orders of others, for tips, and from the platform. Some users
 * earn money, and all others health beans. Most rewards aren't stored: they are calculated from the orders and tips
 * whenever an endpoint needs them. But users can spend beans immediately, so beans are also added to the user's balance
 * when an order is paid: see the end of this file.
 */

import { WALLET_ENTRY_TYPE } from '../../../src/apis/records/wallet'
import type { CodeOf } from '../../../src/utils/codes'
import { defineTable, type Database } from '../../core/database'
import { sumBy } from '../../core/lists'
import { DAY } from '../../core/time'
import { findUser, getSeedUser } from '../../core/users'
import { isRewardedInMoney } from '../account/roles'
import { onOrderPaid, type Order } from '../payment/orders'
import { findRecentPromoter } from '../referral/promoterLinks'
import { calculateOrderReward, getEarnerId, getOrderRewards } from './orderRewards'
import { entryTypeByOrderKind } from './rewardRates'
import { getTipRewards } from './tipRewards'

export interface Reward {
  /** Identifies the reward among those of all users. */
  key: string
  orderNo: string
  type: CodeOf<typeof WALLET_ENTRY_TYPE>
  isInBeans: boolean
  /** The reward, in cents or in hundredths of a bean. Negative if it was taken back after a refund. */
  cents: number
  /** What the buyer paid. */
  paidCents: number
  /**
   * The buyer, or the sender of the tip. Rewards from the platform have neither, so this is the user who has earned
   * them.
   */
  buyerId: number
  title: string
  picture?: string
  /** Only for tips in the circle: the forum of the post. */
  forumName?: string
  earnedAt: number
  /** Whether the reward can't be withdrawn yet, because the buyer could still get the money back. */
  isPending?: boolean
}

export const sumCents = (rewards: Array<{ cents: number }>) => sumBy(rewards, ({ cents }) => cents)

/**
 * Returns whether a buyer has added the platform in WeCom (企业微信), the WeChat for companies. Promoters can't withdraw
 * the rewards for the orders of other buyers.
 */
export function isWecomCustomer(db: Database, userId: number): boolean {
  const hasAccount = findUser(db, userId) !== undefined
  if (hasAccount) return true
  // All other buyers are readers of the circle. One in eight of them isn't a customer. It doesn't matter which.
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

// Rewards from the platform

const PLATFORM_REWARD_SEEDS = [
  { user: 'main', type: WALLET_ENTRY_TYPE.MEDAL, isInBeans: true, cents: 500, daysAgo: 18, title: '坚持学习勋章' },
  { user: 'teacher', type: WALLET_ENTRY_TYPE.MEDAL, isInBeans: true, cents: 1000, daysAgo: 4, title: '热心助人勋章' },
  {
    user: 'main',
    type: WALLET_ENTRY_TYPE.VIDEO_CHANNEL,
    isInBeans: false,
    cents: 2350,
    daysAgo: 11,
    title: '视频号分享收益',
  },
] as const

const getPlatformRewards = defineTable((db) =>
  PLATFORM_REWARD_SEEDS.map(({ user, daysAgo, ...reward }, index): Reward & { earnerId: number } => {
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
 * Sets the promoter of orders with which the app sends none: team orders, and orders that are paid with coins. Their
 * promoter is the user whose link the buyer opened shortly before the order.
 */
function assignPromoter(db: Database, order: Order) {
  const isSentWithoutPromoter = order.kind === 'team' || order.coins !== undefined
  if (isSentWithoutPromoter) order.promoteId ??= findRecentPromoter(db, order.userId, order.createdAt)
}

/**
 * Adds a reward in beans to the user's balance, because users can spend beans immediately. Users who are rewarded in
 * money get none.
 */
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
