import { REWARD_STATE, WITHDRAWAL_STATUS } from '../../../src/apis/records/wallet'
import { defineTable, type Database } from '../../core/database'
import { sumBy } from '../../core/lists'
import { DAY } from '../../core/time'
import { getSeedUser, type SeedUserKey } from '../../core/users'
import { getCompanyRewards } from '../referral/sales'
import { getMoneyRewards, isWecomCustomer, type Reward } from './rewards'

/** Rewards in money, and how users withdraw them. A withdrawal always contains all rewards that can be withdrawn. */

export const MIN_WITHDRAWAL_CENTS = 10_000

/** Rewards that are withdrawn together. */
interface Payout {
  /** The keys of the rewards. */
  rewardKeys: string[]
  /** From orders and tips. */
  onlineCents: number
  /** From companies that the user's company has recommended. */
  companyCents: number
}
interface Withdrawal extends Payout {
  id: number
  userId: number
  createdAt: number
  /** One of `WITHDRAWAL_STATUS`. */
  status: number
  failureReason?: string
}

export const getTotalCents = ({ onlineCents, companyCents }: Payout) => onlineCents + companyCents

interface WithdrawalSeed {
  user: SeedUserKey
  daysAgo: number
  status: number
  failureReason?: string
}
const SEEDS: WithdrawalSeed[] = [
  { user: 'main', daysAgo: 52, status: WITHDRAWAL_STATUS.PAID },
  {
    user: 'main',
    daysAgo: 21,
    status: WITHDRAWAL_STATUS.FAILED,
    failureReason: '支付宝账号与姓名不一致，请核对后重新申请',
  },
  { user: 'teamLeader', daysAgo: 2, status: WITHDRAWAL_STATUS.IN_REVIEW },
]

/** The withdrawals of all users, the oldest first. */
export const getWithdrawals = defineTable((db) => {
  const seedWithdrawals: Withdrawal[] = []
  for (const { user, daysAgo, ...outcome } of SEEDS) {
    const { userId } = getSeedUser(db, user)
    const createdAt = db.now() - daysAgo * DAY
    const { withdrawable } = calculateAccount(db, userId, seedWithdrawals, createdAt)
    seedWithdrawals.push({ id: seedWithdrawals.length + 1, userId, createdAt, ...withdrawable, ...outcome })
  }
  return seedWithdrawals
})

/** Returns the user's rewards in money and their withdrawals, the newest first, with the totals. */
export const getRewardAccount = (db: Database, userId: number) => calculateAccount(db, userId, getWithdrawals(db))

/** Rewards that were earned after `until` can't be withdrawn yet. */
function calculateAccount(db: Database, userId: number, allWithdrawals: Withdrawal[], until = Infinity) {
  const ownWithdrawals = allWithdrawals.filter((withdrawal) => withdrawal.userId === userId).reverse()
  const validWithdrawals = ownWithdrawals.filter(({ status }) => status !== WITHDRAWAL_STATUS.FAILED)
  const withdrawnKeys = new Set(validWithdrawals.flatMap(({ rewardKeys }) => rewardKeys))
  const isOpen = (key: string, earnedAt: number) => !withdrawnKeys.has(key) && earnedAt <= until

  const rewards = getMoneyRewards(db, userId)
  const settledRewards = rewards.filter(({ isPending }) => !isPending)
  const openRewards = settledRewards.filter(({ key, earnedAt }) => isOpen(key, earnedAt))
  const withdrawableRewards = openRewards.filter(({ buyerId }) => isWecomCustomer(db, buyerId))

  const companyRewards = getCompanyRewards(db, userId)
  const openCompanyRewards = companyRewards.filter(({ key, earnedAt }) => isOpen(key, earnedAt))

  const withdrawable: Payout = {
    rewardKeys: [...withdrawableRewards, ...openCompanyRewards].map(({ key }) => key),
    onlineCents: sumCents(withdrawableRewards),
    companyCents: sumCents(openCompanyRewards),
  }
  const paidWithdrawals = ownWithdrawals.filter(({ status }) => status === WITHDRAWAL_STATUS.PAID)
  return {
    rewards,
    openCompanyRewards,
    withdrawals: ownWithdrawals,
    withdrawable,
    /** The user can't withdraw these, because the buyers aren't customers in WeCom. */
    withheldCents: sumCents(openRewards) - withdrawable.onlineCents,
    earnedCents: sumCents(settledRewards) + sumCents(companyRewards),
    withdrawnCents: sumBy(paidWithdrawals, getTotalCents),
    isUnderReview: ownWithdrawals.some(({ status }) => status === WITHDRAWAL_STATUS.IN_REVIEW),
    /** Returns one of `REWARD_STATE`. */
    getRewardState({ key, isPending }: Reward): string {
      if (isPending) return REWARD_STATE.PENDING
      return withdrawnKeys.has(key) ? REWARD_STATE.WITHDRAWN : REWARD_STATE.WITHDRAWABLE
    },
  }
}

const sumCents = (rewards: Array<{ cents: number }>) => sumBy(rewards, ({ cents }) => cents)

/**
 * For tests: the staff decide about a withdrawal. If they give a reason, it fails, and the user can withdraw the
 * rewards again.
 */
export function reviewWithdrawal(db: Database, userId: number, failureReason?: string) {
  const withdrawal = getWithdrawals(db).find(
    (candidate) => candidate.userId === userId && candidate.status === WITHDRAWAL_STATUS.IN_REVIEW,
  )
  if (!withdrawal) throw new Error(`User ${userId} has no withdrawal under review.`)
  withdrawal.status = failureReason ? WITHDRAWAL_STATUS.FAILED : WITHDRAWAL_STATUS.PAID
  withdrawal.failureReason = failureReason
}
