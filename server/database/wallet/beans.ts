import { ENTRY } from '../../../src/apis/records/wallet'
import type { User } from '../../core/users'
import { sumBy } from '../../core/lists'
import { defineTable, type Database } from '../../core/database'
import { getAllOrders } from '../payment/orders'
import { getBeanRewards, type Reward } from './rewards'

/** The beans that users had before their first order and reward. They are calculated once, so that later mistakes are noticed. */
const openingBalances = defineTable(() => new Map<number, number>())

/** What the user has earned and spent, the newest entry first. Beans count as spent when the order is placed, until it is closed. */
export function getBeanLedger(db: Database, user: User) {
  const { userId, createdAt } = user
  const spendings = getAllOrders(db)
    .filter((order) => order.userId === userId && order.beans > 0 && order.state !== 'closed')
    .sort((a, b) => b.createdAt - a.createdAt)
  const spent = sumBy(spendings, ({ beans }) => beans)
  const rewards = getBeanRewards(db, userId)

  if (!openingBalances(db).has(userId))
    openingBalances(db).set(userId, user.beans + spent - sumBy(rewards, (one) => one.cents))
  const opening: Reward = {
    key: 'carried',
    orderNo: '',
    type: ENTRY.CARRIED,
    inBeans: true,
    cents: openingBalances(db).get(userId)!,
    paid: 0,
    buyerId: userId,
    title: '结转积分',
    time: createdAt,
  }
  const earnings = opening.cents ? [...rewards, opening] : rewards
  const earned = sumBy(earnings, (one) => one.cents)
  return { earnings, spendings, earned, spent, held: earned - spent }
}
