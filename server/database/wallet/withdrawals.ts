import { REWARD_STATE, WITHDRAWAL_STATUS } from '../../../src/apis/records/wallet'
import { getSeedUser } from '../../core/users'
import { sumBy } from '../../core/lists'
import { DAY } from '../../core/time'
import { defineTable, type Database } from '../../core/database'
import { getCompanyRewards } from '../referral/sales'
import { isWecomCustomer, getMoneyRewards, type Reward } from './rewards'

const { IN_REVIEW, PAID, FAILED } = WITHDRAWAL_STATUS
export const MIN_WITHDRAWAL_CENTS = 10_000

interface Withdrawal {
  id: number
  userId: number
  time: number
  status: number
  /** The keys of the rewards that are withdrawn. */
  takes: string[]
  /** In cents: `online` is from sales and tips, `company` from recommended companies. */
  online: number
  company: number
  remark?: string
}

export const getTotalAmount = ({ online, company }: Pick<Withdrawal, 'online' | 'company'>) => online + company
const sumCents = (rewards: Array<{ cents: number }>) => sumBy(rewards, ({ cents }) => cents)

function createAccount(db: Database, userId: number, all: Withdrawal[], until: number) {
  const withdrawals = all.filter((one) => one.userId === userId).reverse()
  const taken = new Set(withdrawals.filter(({ status }) => status !== FAILED).flatMap(({ takes }) => takes))
  const isOpen = ({ key, time }: Pick<Reward, 'key' | 'time'>) => !taken.has(key) && time <= until
  const rewards = getMoneyRewards(db, userId)
  const settled = rewards.filter(({ pending }) => !pending)
  const open = settled.filter(isOpen)
  const usable = open.filter(({ buyerId }) => isWecomCustomer(db, buyerId))
  const allCompanies = getCompanyRewards(db, userId)
  const companies = allCompanies.filter(isOpen)
  return {
    rewards,
    withdrawals,
    companies,
    stateOf: ({ key, pending }: Reward): string =>
      pending ? REWARD_STATE.PENDING : taken.has(key) ? REWARD_STATE.WITHDRAWN : REWARD_STATE.OPEN,
    usable: {
      takes: [...usable, ...companies].map(({ key }) => key),
      online: sumCents(usable),
      company: sumCents(companies),
    },
    withheld: sumCents(open) - sumCents(usable),
    earned: sumCents(settled) + sumCents(allCompanies),
    paidOut: sumBy(withdrawals, (one) => (one.status === PAID ? getTotalAmount(one) : 0)),
    locked: withdrawals.some(({ status }) => status === IN_REVIEW),
  }
}

const SEEDS = [
  { place: 0, daysAgo: 52, status: PAID },
  { place: 0, daysAgo: 21, status: FAILED, remark: '支付宝账号与姓名不一致，请核对后重新申请' },
  { place: 1, daysAgo: 2, status: IN_REVIEW },
]

/** The oldest withdrawal is the first. */
export const withdrawals = defineTable((db) => {
  const all: Withdrawal[] = []
  for (const { place, daysAgo, ...outcome } of SEEDS) {
    const { userId } = getSeedUser(db, place)
    const time = db.now() - daysAgo * DAY
    all.push({ id: all.length + 1, userId, time, ...createAccount(db, userId, all, time).usable, ...outcome })
  }
  return all
})

/** The user's rewards in money and their withdrawals, the newest first, and the totals in cents. */
export const getRewardAccount = (db: Database, userId: number) => createAccount(db, userId, withdrawals(db), Infinity)

/** For tests: the staff decide about a withdrawal. With a reason it fails, and the rewards can be withdrawn again. */
export function reviewWithdrawal(db: Database, userId: number, failureReason?: string) {
  const waiting = withdrawals(db).find((one) => one.userId === userId && one.status === IN_REVIEW)
  if (!waiting) throw new Error(`User ${userId} has no withdrawal under review.`)
  waiting.status = failureReason ? FAILED : PAID
  waiting.remark = failureReason
}
