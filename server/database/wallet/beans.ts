import { WALLET_ENTRY_TYPE } from '../../../src/apis/records/wallet'
import { defineTable, type Database } from '../../core/database'
import { getOrCreate, sumBy } from '../../core/lists'
import type { User } from '../../core/users'
import { getOrders } from '../payment/orders'
import { getBeanRewards, type Reward } from './rewards'

/**
 * The beans that users had before their first reward and order. Each balance is calculated only once. So if rewards,
 * orders and the user's beans don't match later, the ledger shows it.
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
  const rewards = getBeanRewards(db, userId)
  const spent = sumBy(ordersWithBeans, ({ beans }) => beans)
  const openingBalance = getOrCreate(getOpeningBalances(db), userId, () => user.beans + spent - sumCents(rewards))

  const earnings = openingBalance ? [...rewards, createOpeningEntry(user, openingBalance)] : rewards
  const earned = sumCents(earnings)
  return { earnings, ordersWithBeans, earned, spent, balance: earned - spent }
}

const sumCents = (rewards: Reward[]) => sumBy(rewards, ({ cents }) => cents)

const createOpeningEntry = ({ userId, createdAt }: User, cents: number): Reward => ({
  key: 'openingBalance',
  orderNo: '',
  type: WALLET_ENTRY_TYPE.CARRIED_OVER,
  isInBeans: true,
  cents,
  paidCents: 0,
  buyerId: userId,
  title: '结转积分',
  earnedAt: createdAt,
})
