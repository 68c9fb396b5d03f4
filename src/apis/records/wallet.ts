import type { Amount } from '@/utils/prices'

/** The values of `rewardType`: users earn rewards in beans or in money. For withdrawals, the field has the values of `PAYOUT`. */
export const REWARD_TYPE = { BEANS: 0, MONEY: 1 } as const
export const WITHDRAWAL_METHOD = { ALIPAY: 0, WECHAT: 2 } as const

/** The type of an entry: for what the user got a reward, or spent beans. */
export const ENTRY_TYPE = {
  COLUMN: 0,
  COURSE: 1,
  VIP: 2,
  PACKAGE: 3,
  GOODS: 4,
  CARRIED_OVER: 5,
  TEAM: 6,
  MEDAL: 7,
  LESSON_TIP: 8,
  CIRCLE_TIP: 9,
  VIDEO_CHANNEL: 10,
} as const

/** The filters for rewards in money. */
export const REWARD_STATE = { OPEN: '0', WITHDRAWN: '1', ANY: '2', PENDING: '3' } as const
export const WITHDRAWAL_STATUS = { IN_REVIEW: 0, PAID: 1, FAILED: 2 } as const
/** The response code of `finance` if the server has credited this payment before. */
export const CREDITED_BEFORE_CODE = 601

export interface RewardEntry {
  headImg?: string
  nickname?: string
  /** The buyer is a WeCom customer of the platform. */
  qwFriend?: boolean
  type?: number
  forumName?: string
  telephone?: string
  /** The reward. Negative after a refund. */
  price?: Amount
  dealPrice?: Amount
  orderNo?: string
}

export interface IncomeOverview {
  rewardType?: number
  usefulReward?: Amount
  alreadyUseReward?: Amount
  unUsefulReward?: Amount
  minimum?: Amount
  /** A withdrawal is under review. */
  locked?: boolean
  /** 1 if the user has a position in a company. */
  companyPosition?: number
  usefulOnlineReward?: Amount
  usefulRecommendCompanyReward?: Amount
  rewardList?: RewardEntry[]
}

export interface RewardOverview {
  unusedMoney?: Amount
  allMoney?: Amount
  /** The number of withdrawals. */
  rewardHistory?: number
  locked?: boolean
}

export interface SalesRewardRow {
  id?: number | string
  buyUserId?: number
  headimgurl?: string
  nickname?: string
  telephone?: string
  type?: number
  money?: Amount
  dealprice?: Amount
  orderCode?: string
}

export interface SalesRewardPage {
  allMoney?: Amount
  hasTelPermission?: boolean
  withdrawalLists?: SalesRewardRow[]
}

export interface RewardEntryDetail {
  headImgUrl?: string
  nickname?: string
  money?: Amount
  incomDate?: number
  logo?: string
  name?: string
  type?: number
  price?: Amount
}

export interface WithdrawalRecord {
  id?: number
  handDatetime?: number
  money?: Amount
  status?: number
  courseMoney?: Amount
  companyAmount?: Amount
  /** Why the withdrawal failed. */
  remark?: string
}

export interface WithdrawalHistory {
  usedMoney?: Amount
  rewardHistory?: WithdrawalRecord[]
}

/* In the following records, "integral" means health beans. */
export interface BeanTotals {
  integralSum?: Amount
  integralIncome?: Amount
  integralConsume?: Amount
}

interface IntegralIncomeRow {
  headimgurl?: string
  nickname?: string
  type?: number
  produceId?: number
  integral?: Amount
  amountPrice?: Amount
}

export interface BeanIncomePage {
  incomeSum?: Amount
  total?: number
  incomeIntegralList?: IntegralIncomeRow[]
}

interface IntegralConsumeRow {
  type?: number
  /** In seconds. */
  payTime?: number
  integral?: Amount
}

export interface BeanSpendingPage {
  totalConsume?: Amount
  total?: number
  integralList?: IntegralConsumeRow[]
}

export const PURCHASE_TYPE = { COLUMN: 0, COURSE: 1, VIP_COLUMN: 2, TEAM_COURSE: 5, TEACHER_COLUMN: 6 } as const

export interface CourseBuyLogEntry {
  orderNo?: string
  img?: string
  title?: string
  label?: string
  integral?: string
  price?: string
  payTime?: number
  /** One of `BOUGHT`. */
  type?: number
  id?: number
  writerId?: number
}
