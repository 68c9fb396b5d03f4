/*
 * Works out what a member can withdraw, and keeps the withdrawals of a world. No balance is
 * stored: `purse` derives it at each call from the rewards and from the keys that earlier
 * withdrawals have taken. The seeds go through the same calculation, and a review only changes a
 * withdrawal's status, which the next call takes into account.
 */
import { REWARD_STATE, WITHDRAWAL_STATUS } from '../../../src/apis/records/wallet'
import { seeded } from '../../core/members'
import { sumOf } from '../../core/rows'
import { DAY } from '../../core/time'
import { slice, type World } from '../../core/world'
import { companyRewardsOf } from '../referral/sales'
import { isWecomCustomer, moneyRewardsOf, type Reward } from './rewards'

const { IN_REVIEW, PAID, FAILED } = WITHDRAWAL_STATUS
export const MINIMUM = 10_000

interface Withdrawal {
  id: number
  userId: number
  time: number
  status: number
  /** The keys of the rewards that it takes. */
  takes: string[]
  /** In cents: from sales and tips, and from recommended companies. */
  online: number
  company: number
  remark?: string
}

export const amountOf = ({ online, company }: Pick<Withdrawal, 'online' | 'company'>) => online + company
const worth = (rewards: Array<{ cents: number }>) => sumOf(rewards, ({ cents }) => cents)

function purse(world: World, userId: number, all: Withdrawal[], until: number) {
  // `filter` has made a new array, so `reverse` leaves the shared list with the oldest first.
  const withdrawals = all.filter((one) => one.userId === userId).reverse()
  // A failed withdrawal takes nothing, which is what makes its rewards open again.
  const taken = new Set(withdrawals.filter(({ status }) => status !== FAILED).flatMap(({ takes }) => takes))
  // `until` keeps a seeded withdrawal from taking rewards that came after it.
  const isOpen = ({ key, time }: Pick<Reward, 'key' | 'time'>) => !taken.has(key) && time <= until
  // A refund is a row with its own key and a negative amount. If a reward of 3000 was withdrawn
  // before the refund, the open row of -3000 lowers what is usable next.
  const rewards = moneyRewardsOf(world, userId)
  const settled = rewards.filter(({ pending }) => !pending)
  const open = settled.filter(isOpen)
  // Rewards from other buyers stay open but can't be withdrawn; they add up to `withheld`.
  const usable = open.filter(({ buyerId }) => isWecomCustomer(world, buyerId))
  const allCompanies = companyRewardsOf(world, userId)
  const companies = allCompanies.filter(isOpen)
  return {
    rewards,
    withdrawals,
    companies,
    stateOf: ({ key, pending }: Reward): string =>
      pending ? REWARD_STATE.PENDING : taken.has(key) ? REWARD_STATE.WITHDRAWN : REWARD_STATE.OPEN,
    usable: {
      takes: [...usable, ...companies].map(({ key }) => key),
      online: worth(usable),
      company: worth(companies),
    },
    withheld: worth(open) - worth(usable),
    earned: worth(settled) + worth(allCompanies),
    paidOut: sumOf(withdrawals, (one) => (one.status === PAID ? amountOf(one) : 0)),
    locked: withdrawals.some(({ status }) => status === IN_REVIEW),
  }
}

/**
 * Keep the oldest first, since each seed takes what those before it have left.
 */
const SEEDS = [
  { place: 0, daysAgo: 52, status: PAID },
  { place: 0, daysAgo: 21, status: FAILED, remark: '支付宝账号与姓名不一致，请核对后重新申请' },
  { place: 1, daysAgo: 2, status: IN_REVIEW },
]

/** The oldest first. */
export const withdrawals = slice((world) => {
  const all: Withdrawal[] = []
  for (const { place, daysAgo, ...outcome } of SEEDS) {
    const { userId } = seeded(world, place)
    const time = world.now() - daysAgo * DAY
    // `purse` runs before the push, so it sees only the earlier withdrawals.
    all.push({ id: all.length + 1, userId, time, ...purse(world, userId, all, time).usable, ...outcome })
  }
  return all
})

/** A member's money: their rewards and withdrawals, the newest first, and the totals in cents. */
export const purseOf = (world: World, userId: number) => purse(world, userId, withdrawals(world), Infinity)

/** What staff do. With a reason it fails, and its rewards can be withdrawn again. */
export function reviewWithdrawal(world: World, userId: number, failsBecause?: string) {
  // This is the stored object itself, so the changes below reach `purseOf`.
  const waiting = withdrawals(world).find((one) => one.userId === userId && one.status === IN_REVIEW)
  if (!waiting) throw new Error(`Member ${userId} has no withdrawal under review.`)
  waiting.status = failsBecause ? FAILED : PAID
  waiting.remark = failsBecause
}
