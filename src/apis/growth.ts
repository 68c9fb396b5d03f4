import { endpoint } from './endpoint'
import type { Envelope } from './http'
import type { PriceInfo } from './records/payment'
import type { FansPage, RecommendCompanyItem } from './records/referral'
import type {
  DiseaseGroup,
  SelfCheckFormRow,
  GrowUpIndex,
  HabitGroups,
  InvitedCheckRow,
  LegacyCheckContrast,
  LegacyCheckResult,
  LegacyItemGroups,
  MemberFriend,
  PostVerdict,
  SelfCheckContrast,
  SelfCheckForm,
  SelfCheckPoster,
  SelfCheckQuestionGroups,
  SelfCheckRecordItem,
  SelfCheckResult,
  SelfCheckUserInfo,
  UserCheckRecord,
} from './records/selfCheck'
import type { ElectronicTicketDetail, ElectronicTicketRow } from './records/training'
import type {
  BeanIncomePage,
  BeanSpendingPage,
  BeanTotals,
  RewardEntryDetail,
  RewardOverview,
  SalesRewardPage,
  WithdrawalHistory,
} from './records/wallet'

/**
 * Endpoints for self-checks of the user's health, for rewards and their withdrawal, and for paper tickets to trainings.
 */

export const getUserIntegralPayInfo = endpoint<PriceInfo>('/vlmr/growup/v1.0/getUserIntegralPayInfo')
export const getIntegralConsume = endpoint<BeanSpendingPage>('/vlmr/growup/v1.0/getIntegralConsume')

export const growUpIndex = endpoint<GrowUpIndex>('/vlmr/growup/v1.0/growUpIndex')
export const submitCheckResult = endpoint<{ healthData?: { id?: number } }>('/vlmr/growup/v1.0/submitCheckResult')
export const startCheckSelf = endpoint<LegacyItemGroups>('/vlmr/growup/v1.0/startCheckSelf')

export const getFansList = endpoint<FansPage>('/vlmr/growup/v1.0/getFansList')
export const checkSelf = endpoint<LegacyCheckResult>('/vlmr/growup/v1.0/checkSelf')
export const cumulativeRewardList = endpoint<SalesRewardPage>('/vlmr/growup/v1.0/cumulativeRewardList')
export const rewardHistory = endpoint<WithdrawalHistory>('/vlmr/growup/v1.0/rewardHistory')
export const getMoneyStatus = endpoint<SalesRewardPage>('/vlmr/growup/v1.0/getMoneyStatus')
export const myReward = endpoint<RewardOverview>('/vlmr/growup/v1.0/myReward')
export const ifCanWithdrawal = endpoint('/vlmr/growup/v1.0/ifCanWithdrawal')
export const submitPerfect = endpoint('/vlmr/growup/v1.0/submitPerfect')
export const rewardSetting = endpoint<Pick<RewardOverview, 'unusedMoney'>>('/vlmr/growup/v1.0/rewardSetting')
export const applyWithdrawal = endpoint<Envelope>('/vlmr/growup/v1.0/applyWithdrawal')

export const checkSelfInfoContrast = endpoint<LegacyCheckContrast>('/vlmr/growup/v1.0/checkSelfInfoContrast')

export const electronicTicket = endpoint<{ resultList?: ElectronicTicketRow[] } | null>(
  '/vlmr/growup/v1.0/electronicTicket',
)
export const electronicTicketDetail = endpoint<ElectronicTicketDetail>('/vlmr/growup/v1.0/electronicTicketDetail')
export const payTicket = endpoint<{ id?: number; orderNo: string } | null>('/vlmr/growup/v1.0/payTicket')
export const refundTicket = endpoint('/vlmr/growup/v1.0/refundTicket')
export const closeTicketOrder = endpoint('/vlmr/growup/v1.0/closeTicketOrder')
export const getColumnPayInfo = endpoint<PriceInfo>('/vlmr/growup/v1.0/getColumnPayInfo')
export const getShareDetails = endpoint<RewardEntryDetail>('/vlmr/growup/v1.0/getShareDetails')
export const rewardRecommendCompanyPend = endpoint<{ records?: RecommendCompanyItem[] }>(
  '/vlmr/growup/v1.0/rewardRecommendCompanyPend',
)

export const addOrUpdateMemberFriend = endpoint<{ friendId?: number }>('/vlmr/growup/3.9.100/addOrUpdateMemberFriend')
export const getSelfCheckItem = endpoint<SelfCheckQuestionGroups>('/vlmr/growup/3.9.100/getSelfCheckItem')
export const getSelfCheckUserInfo = endpoint<SelfCheckUserInfo>('/vlmr/growup/3.9.100/getSelfCheckUserInfo')
export const getUserCheckList = endpoint<UserCheckRecord[]>('/vlmr/growup/3.9.100/getUserCheckList')
export const selfCheckHabitList = endpoint<HabitGroups>('/vlmr/growup/3.9.100/selfCheckHabitList')
export const submitSelfCheck = endpoint<{ selfCheckId?: number }>('/vlmr/growup/3.9.100/submitSelfCheck')
export const getSelfCheckInfo = endpoint<SelfCheckResult>('/vlmr/growup/3.9.100/getSelfCheckInfo')
export const getUserFriendList = endpoint<MemberFriend[]>('/vlmr/growup/3.9.100/getUserFriendList')
export const getSelfCheckInfoContrast = endpoint<SelfCheckContrast>('/vlmr/growup/3.9.100/getSelfCheckInfoContrast')

export const invitationCheckList = endpoint<InvitedCheckRow[]>('/vlmr/growup/4.0.300/invitationCheckList')

export const selfCheckIntroduce = endpoint<SelfCheckForm>('/vlmr/growup/4.0.800/selfCheckIntroduce')
export const selfCheckLearningCircle = endpoint<PostVerdict>('/vlmr/growup/4.0.800/selfCheckLearningCircle')
export const selfCheckRecord = endpoint<SelfCheckRecordItem[]>('/vlmr/growup/4.0.800/selfCheckRecord')

export const getSelfCheckList = endpoint<SelfCheckFormRow[]>('/vlmr/growup/4.1.100/getSelfCheckList')
export const getDiseaseList = endpoint<DiseaseGroup[] | null>('/vlmr/growup/4.1.100/getDiseaseList')
export const getSelfCheckInfoImg = endpoint<SelfCheckPoster>('/vlmr/growup/getSelfCheckInfoImg')
export const getIntegralInfo = endpoint<BeanTotals>('/vlmr/growup/v1.0/getIntegralCount')
export const getIncomeIntegralList = endpoint<BeanIncomePage>('/vlmr/growup/v1.0/getIntegralShare')
