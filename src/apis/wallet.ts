/** Endpoints for what users earn and spend: rewards, withdrawals, beans, coins and purchases. */

import { endpoint } from './endpoint'
import type { Envelope } from './http'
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

export const getIntegralConsume = endpoint<BeanSpendingPage>('/vlmr/growup/v1.0/getIntegralConsume')
export const getIntegralInfo = endpoint<BeanTotals>('/vlmr/growup/v1.0/getIntegralCount')
export const getIncomeIntegralList = endpoint<BeanIncomePage>('/vlmr/growup/v1.0/getIntegralShare')

export const cumulativeRewardList = endpoint<SalesRewardPage>('/vlmr/growup/v1.0/cumulativeRewardList')
export const getMoneyStatus = endpoint<SalesRewardPage>('/vlmr/growup/v1.0/getMoneyStatus')
export const getShareDetails = endpoint<RewardEntryDetail>('/vlmr/growup/v1.0/getShareDetails')
export const rewardRule = endpoint<string>('/vlmr/memberIndex/3.8.600/rewardRule')
export const incomeDetails = endpoint<IncomeOverview>('/vlmr/memberIndex/3.8.600/incomeDetails')

export const myBalance = endpoint<number | string>('/member/v1.0/myBalance')
/** Credits the coins that the user has bought from Apple. */
export const finance = endpoint('/member/v1.0/finance')
export const courseBuyLog = endpoint<{ resultList?: CourseBuyLogEntry[] }>('/member/4.1.200/newCourseBuyLog')

export const rewardHistory = endpoint<WithdrawalHistory>('/vlmr/growup/v1.0/rewardHistory')
export const myReward = endpoint<RewardOverview>('/vlmr/growup/v1.0/myReward')
export const ifCanWithdrawal = endpoint('/vlmr/growup/v1.0/ifCanWithdrawal')
export const rewardSetting = endpoint<Pick<RewardOverview, 'unusedMoney'>>('/vlmr/growup/v1.0/rewardSetting')
export const applyWithdrawal = endpoint<Envelope>('/vlmr/growup/v1.0/applyWithdrawal')
