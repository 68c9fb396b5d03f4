/**
 * Users withdraw the rewards that they have earned in money. A withdrawal always takes the whole balance.
 *
 * A reward is *pending* as long as the buyer can get the money back. After that, it is *unclaimed* until it becomes
 * part of a withdrawal. If the withdrawal fails, its rewards are unclaimed again. The user can withdraw all unclaimed
 * rewards, except those that are *withheld* because the buyer isn't a customer in WeCom.
 */

import { REWARD_STATE, WITHDRAWAL_STATUS } from '../../../src/apis/records/wallet'
import type { CodeOf } from '../../../src/utils/codes'
import { defineTable, type Database } from '../../core/database'
import { sumBy } from '../../core/lists'
import { DAY } from '../../core/time'
import { getSeedUser, type SeedUserKey } from '../../core/users'
import { getManagerRewards } from '../referral/commissions'
import { getMoneyRewards, isWecomCustomer, sumCents, type Reward } from './rewards'

export const MIN_WITHDRAWAL_CENTS = 10_000

interface WithdrawalContents {
  rewardKeys: string[]
  /** From orders, from tips and from the platform. */
  onlineCents: number
  /** From the sales of companies that the user's company has recommended. */
  companyCents: number
}

interface Withdrawal extends WithdrawalContents {
  id: number
  userId: number
  createdAt: number
  status: CodeOf<typeof WITHDRAWAL_STATUS>
  failureReason?: string
}

export const getTotalCents = ({ onlineCents, companyCents }: WithdrawalContents) => onlineCents + companyCents

interface WithdrawalSeed {
  user: SeedUserKey
  daysAgo: number
  status: CodeOf<typeof WITHDRAWAL_STATUS>
  failureReason?: string
}
const WITHDRAWAL_SEEDS: WithdrawalSeed[] = [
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
const getWithdrawals = defineTable((db) => {
  const withdrawals: Withdrawal[] = []
  for (const { user, daysAgo, ...outcome } of WITHDRAWAL_SEEDS) {
    const { userId } = getSeedUser(db, user)
    const createdAt = db.now() - daysAgo * DAY
    // Each withdrawal contains what the earlier ones have left.
    const earlierWithdrawals = withdrawals.filter((withdrawal) => withdrawal.userId === userId)
    const unclaimedRewards = findUnclaimedRewards(db, userId, getClaimedKeys(earlierWithdrawals), createdAt)
    const contents = toWithdrawalContents(unclaimedRewards)
    withdrawals.push({ id: withdrawals.length + 1, userId, createdAt, ...contents, ...outcome })
  }
  return withdrawals
})

/** Returns the user's rewards in money and their withdrawals, the newest first, with the totals. */
export function getRewardAccount(db: Database, userId: number) {
  const withdrawals = getWithdrawals(db)
    .filter((withdrawal) => withdrawal.userId === userId)
    .reverse()
  const paidWithdrawals = withdrawals.filter(({ status }) => status === WITHDRAWAL_STATUS.PAID)
  const claimedKeys = getClaimedKeys(withdrawals)
  const unclaimedRewards = findUnclaimedRewards(db, userId, claimedKeys)
  const rewards = getMoneyRewards(db, userId)
  const earnedRewards = rewards.filter(({ isPending }) => !isPending)
  return {
    rewards: rewards.map((reward) => ({ ...reward, state: getRewardState(reward, claimedKeys) })),
    withdrawals,
    /** What the user can withdraw now, unless another withdrawal is under review. */
    nextWithdrawal: toWithdrawalContents(unclaimedRewards),
    /** The part of `nextWithdrawal` from recommended companies. */
    unclaimedCompanyRewards: unclaimedRewards.companyRewards,
    /** The user can't withdraw these, because the buyers aren't customers in WeCom. */
    withheldCents: sumCents(unclaimedRewards.withheldRewards),
    earnedCents: sumCents(earnedRewards) + sumCents(getManagerRewards(db, userId)),
    withdrawnCents: sumBy(paidWithdrawals, getTotalCents),
    hasWithdrawalInReview: withdrawals.some(({ status }) => status === WITHDRAWAL_STATUS.IN_REVIEW),
  }
}

/** Returns the state of a reward for the app. Rewards in a withdrawal under review already count as withdrawn. */
function getRewardState({ key, isPending }: Reward, claimedKeys: Set<string>) {
  if (isPending) return REWARD_STATE.PENDING
  return claimedKeys.has(key) ? REWARD_STATE.WITHDRAWN : REWARD_STATE.NOT_WITHDRAWN
}

/** Returns the keys of the rewards that are part of a withdrawal, unless it has failed. */
function getClaimedKeys(withdrawals: Withdrawal[]) {
  const validWithdrawals = withdrawals.filter(({ status }) => status !== WITHDRAWAL_STATUS.FAILED)
  return new Set(validWithdrawals.flatMap(({ rewardKeys }) => rewardKeys))
}

type UnclaimedRewards = ReturnType<typeof findUnclaimedRewards>

/** Returns the user's unclaimed rewards. The seed data passes `earnedUntil` to create withdrawals in the past. */
function findUnclaimedRewards(db: Database, userId: number, claimedKeys: Set<string>, earnedUntil = Infinity) {
  const isUnclaimed = ({ key, earnedAt }: { key: string; earnedAt: number }) =>
    !claimedKeys.has(key) && earnedAt <= earnedUntil
  const rewards = getMoneyRewards(db, userId).filter((reward) => !reward.isPending && isUnclaimed(reward))
  return {
    withdrawableRewards: rewards.filter(({ buyerId }) => isWecomCustomer(db, buyerId)),
    withheldRewards: rewards.filter(({ buyerId }) => !isWecomCustomer(db, buyerId)),
    companyRewards: getManagerRewards(db, userId).filter(isUnclaimed),
  }
}

const toWithdrawalContents = ({ withdrawableRewards, companyRewards }: UnclaimedRewards): WithdrawalContents => ({
  rewardKeys: [...withdrawableRewards, ...companyRewards].map(({ key }) => key),
  onlineCents: sumCents(withdrawableRewards),
  companyCents: sumCents(companyRewards),
})

/** Adds a withdrawal, which the platform's staff have to review. */
export function addWithdrawal(db: Database, userId: number, contents: WithdrawalContents) {
  const status = WITHDRAWAL_STATUS.IN_REVIEW
  getWithdrawals(db).push({ id: db.createId(), userId, createdAt: db.now(), status, ...contents })
}

// For tests: the staff decide about the withdrawal that is under review.

export function approveWithdrawal(db: Database, userId: number) {
  getWithdrawalInReview(db, userId).status = WITHDRAWAL_STATUS.PAID
}

/** Rejects the withdrawal. The user can withdraw its rewards again afterwards. */
export function rejectWithdrawal(db: Database, userId: number, failureReason: string) {
  Object.assign(getWithdrawalInReview(db, userId), { status: WITHDRAWAL_STATUS.FAILED, failureReason })
}

function getWithdrawalInReview(db: Database, userId: number): Withdrawal {
  const withdrawal = getWithdrawals(db).find(
    (candidate) => candidate.userId === userId && candidate.status === WITHDRAWAL_STATUS.IN_REVIEW,
  )
  if (!withdrawal) throw new Error(`User ${userId} has no withdrawal under review.`)
  return withdrawal
}
