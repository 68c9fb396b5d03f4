/**
 * Endpoints for what users earn and spend: rewards, health beans and coins. The names are the platform's: see
 * `endpoint.ts`.
 */

import { endpoint } from './endpoint'
import type { Envelope } from './http'
import type { RecommendedCompanyTotal } from './records/performanceSheets'
import type {
  BeanIncomePage,
  BeanSpendingPage,
  BeanTotals,
  CourseBuyLogEntry,
  IncomeOverview,
  RewardEntryDetail,
  RewardOverview,
  SalesRewardPage,
  WithdrawalHistory,
} from './records/wallet'

// Rewards for recommendations

/** The rewards in money or in beans, depending on `rewardType`. */
export const incomeDetails = endpoint<IncomeOverview>('/vlmr/memberIndex/3.8.600/incomeDetails')
/** How users earn rewards. */
export const rewardRule = endpoint<string>('/vlmr/memberIndex/3.8.600/rewardRule')
/** What others have bought through the user's links, and the rewards for it. */
export const cumulativeRewardList = endpoint<SalesRewardPage>('/vlmr/growup/v1.0/cumulativeRewardList')
/** The same sales, filtered by whether the reward has been withdrawn. */
export const getMoneyStatus = endpoint<SalesRewardPage>('/vlmr/growup/v1.0/getMoneyStatus')
/** One reward. */
export const getShareDetails = endpoint<RewardEntryDetail>('/vlmr/growup/v1.0/getShareDetails')
/** The rewards for recommended companies that the user hasn't withdrawn yet. */
export const rewardRecommendCompanyPend = endpoint<{ records?: RecommendedCompanyTotal[] }>(
  '/vlmr/growup/v1.0/rewardRecommendCompanyPend',
)

// Withdrawals

/** How much the user has earned, and how much of it they can withdraw. */
export const myReward = endpoint<RewardOverview>('/vlmr/growup/v1.0/myReward')
/** Only the amount that the user can withdraw. */
export const rewardSetting = endpoint<Pick<RewardOverview, 'unusedMoney'>>('/vlmr/growup/v1.0/rewardSetting')
/** Rejects if the user can't withdraw anything now. */
export const ifCanWithdrawal = endpoint('/vlmr/growup/v1.0/ifCanWithdrawal')
export const applyWithdrawal = endpoint<Envelope>('/vlmr/growup/v1.0/applyWithdrawal')
/** The withdrawals so far. */
export const rewardHistory = endpoint<WithdrawalHistory>('/vlmr/growup/v1.0/rewardHistory')

// Health beans, which reduce prices. The server calls them "integral".

/** How many beans the user has, has earned and has spent. */
export const getIntegralInfo = endpoint<BeanTotals>('/vlmr/growup/v1.0/getIntegralCount')
/** How the user has earned beans. */
export const getIncomeIntegralList = endpoint<BeanIncomePage>('/vlmr/growup/v1.0/getIntegralShare')
/** What the user has spent beans on. */
export const getIntegralConsume = endpoint<BeanSpendingPage>('/vlmr/growup/v1.0/getIntegralConsume')

// Coins, which iPhone users buy from Apple

/** How many coins the user has. */
export const myBalance = endpoint<number | string>('/member/v1.0/myBalance')
/** Credits coins that the user has bought from Apple. */
export const finance = endpoint('/member/v1.0/finance')

// Purchases

/** Everything that the user has bought. */
export const courseBuyLog = endpoint<{ resultList?: CourseBuyLogEntry[] }>('/member/4.1.200/newCourseBuyLog')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export {
  finance as creditCoins,
  getIncomeIntegralList as getEarnedBeans,
  getIntegralConsume as getSpentBeans,
  getIntegralInfo as getBeanTotals,
  getMoneyStatus as getRewardsByStatus,
  ifCanWithdrawal as checkWithdrawal,
  rewardRecommendCompanyPend as getPendingCompanyRewards,
  rewardSetting as getWithdrawableAmount,
}
