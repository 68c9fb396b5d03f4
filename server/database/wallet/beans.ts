/** The health beans that users of the mock server have earned and spent. All amounts are in hundredths of a bean. */

import { WALLET_ENTRY_TYPE } from '../../../src/apis/records/wallet'
import { defineTable, type Database } from '../../core/database'
import { getOrCreate, sumBy } from '../../core/lists'
import type { User } from '../../core/users'
import { getOrders } from '../payment/orders'
import { getBeanRewards, sumCents, type Reward } from './rewards'

/**
 * The beans that users had before their first reward and order, by user id. They are calculated from `user.beans` when
 * a ledger is first read, and never again. So if the mock server later changes `user.beans` without a matching reward
 * or order, the balance of the ledger is no longer equal to `user.beans`, and a test fails.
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
  const calculateOpeningBalance = () => user.beans + spentTotal - sumCents(rewards)
  const openingBalance = getOrCreate(getOpeningBalances(db), userId, calculateOpeningBalance)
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
