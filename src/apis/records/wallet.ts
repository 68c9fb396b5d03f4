import type { Amount } from '@/utils/prices'

/** What a member earns in. A withdrawal has a `rewardType` too, but that is its `PAYOUT`. */
export const INCOME = { BEANS: 0, MONEY: 1 } as const
export const PAYOUT = { ALIPAY: 0, WECHAT: 2 } as const

/** What a reward was earned on, or beans were spent on. */
export const ENTRY = {
  COLUMN: 0,
  COURSE: 1,
  VIP: 2,
  PACKAGE: 3,
  GOODS: 4,
  CARRIED: 5,
  TEAM: 6,
  MEDAL: 7,
  LESSON_TIP: 8,
  CIRCLE_TIP: 9,
  VIDEO_CHANNEL: 10,
} as const

/** The filters of rewards in money. */
export const REWARD_STATE = { OPEN: '0', WITHDRAWN: '1', ANY: '2', PENDING: '3' } as const
export const WITHDRAWAL_STATUS = { IN_REVIEW: 0, PAID: 1, FAILED: 2 } as const
/** `finance` has seen this transaction before. */
export const CREDITED_BEFORE = 601

export interface RewardEntry {
  headImg?: string
  nickname?: string
  /** The buyer is a WeCom customer of the platform. */
  qwFriend?: boolean
  type?: number
  forumName?: string
  telephone?: string
  /** What was earned; below 0 after a refund. */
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
  /** 1 for a position in a company. */
  companyPosition?: number
  usefulOnlineReward?: Amount
  usefulRecommendCompanyReward?: Amount
  rewardList?: RewardEntry[]
}

export interface RewardOverview {
  unusedMoney?: Amount
  allMoney?: Amount
  /** How many withdrawals there were. */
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
  /** Why it failed. */
  remark?: string
}

export interface WithdrawalHistory {
  usedMoney?: Amount
  rewardHistory?: WithdrawalRecord[]
}

/** Here "integral" means health beans. */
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

export const BOUGHT = { COLUMN: 0, COURSE: 1, VIP_COLUMN: 2, TEAM_COURSE: 5, TEACHER_COLUMN: 6 } as const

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
