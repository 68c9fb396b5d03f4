import { ENTRY } from '../../../src/apis/records/wallet'
import type { Member } from '../../core/members'
import { sumOf } from '../../core/rows'
import { slice, type World } from '../../core/world'
import { everyOrder } from '../payment/orders'
import { beanRewardsOf, type Reward } from './rewards'

/** What members held that no order explains. It is fixed at the first look; from then on the ledger has to add up. */
const carried = slice(() => new Map<number, number>())

/** Both lists have the newest first. An order holds its beans from when it is placed until it is closed. */
export function beanLedgerOf(world: World, member: Member) {
  const { userId, created } = member
  const spendings = everyOrder(world)
    .filter((order) => order.userId === userId && order.beans > 0 && order.state !== 'closed')
    .sort((a, b) => b.created - a.created)
  const spent = sumOf(spendings, ({ beans }) => beans)
  const rewards = beanRewardsOf(world, userId)

  if (!carried(world).has(userId)) carried(world).set(userId, member.beans + spent - sumOf(rewards, (one) => one.cents))
  const opening: Reward = {
    key: 'carried',
    orderNo: '',
    type: ENTRY.CARRIED,
    inBeans: true,
    cents: carried(world).get(userId)!,
    paid: 0,
    buyerId: userId,
    title: '结转积分',
    time: created,
  }
  const earnings = opening.cents ? [...rewards, opening] : rewards
  const earned = sumOf(earnings, (one) => one.cents)
  return { earnings, spendings, earned, spent, held: earned - spent }
}
