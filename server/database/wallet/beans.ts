/** The health beans that users have earned and spent. All amounts are in hundredths of a bean. */

import { WALLET_ENTRY_TYPE } from '../../../src/apis/records/wallet'
import { defineTable, type Database } from '../../core/database'
import { getOrCreate, sumBy } from '../../core/lists'
import type { User } from '../../core/users'
import { getOrders } from '../payment/orders'
import { getBeanRewards, sumCents, type Reward } from './rewards'

/**
 * The beans that users had before their first reward and order, by user id. They are calculated when a ledger is first
 * read, and then stay the same. So if `user.beans` later changes without a reward or an order, it differs from the
 * balance of the ledger, and tests notice the mistake.
 */
const getOpeningBalances = defineTable(() => new Map<number, number>())

/**
 * Returns what the user has earned and spent, the newest entries first. Beans count as spent as soon as the order is
 * placed. If the order is closed without a payment, they don't count any more.
 */
export function getBeanLedger(db: Database, user: User) {
  const { userId } = user
  const ordersWithBeans = getOrders(db)
    .filter((order) => order.userId === userId && order.beans > 0 && order.state !== 'closed')
    .sort((a, b) => b.createdAt - a.createdAt)
  const spentTotal = sumBy(ordersWithBeans, ({ beans }) => beans)

  const rewards = getBeanRewards(db, userId)
  const openingBalance = getOrCreate(getOpeningBalances(db), userId, () => user.beans + spentTotal - sumCents(rewards))
  const earnings = openingBalance ? [...rewards, createOpeningEntry(user, openingBalance)] : rewards
  const earnedTotal = sumCents(earnings)
  return { earnings, ordersWithBeans, earnedTotal, spentTotal, balance: earnedTotal - spentTotal }
}

const createOpeningEntry = ({ userId, createdAt }: User, openingBalance: number): Reward => ({
  key: 'openingBalance',
  orderNo: '',
  type: WALLET_ENTRY_TYPE.CARRIED_OVER,
  isInBeans: true,
  cents: openingBalance,
  paidCents: 0,
  buyerId: userId,
  title: '结转积分',
  earnedAt: createdAt,
})
