import type { Amount } from '@/utils/prices'

/**
 * Records of the wallet: rewards, withdrawals, coins and purchases. Field names are the server's.
 *
 * Users earn rewards when others order something through their links, or send them tips. Some users earn money, which
 * they can withdraw. All others earn health beans (健康豆), with which they can pay in the app. The server calls beans
 * "integral".
 */

/** `rewardType` of the income page. In the request for a withdrawal, this field has one of `WITHDRAWAL_METHOD`. */
export const REWARD_TYPE = { BEANS: 0, MONEY: 1 } as const
export const WITHDRAWAL_METHOD = { ALIPAY: 0, WECHAT: 2 } as const

/** `type` of an entry: what a user got a reward for, or what they spent beans on. */
export const WALLET_ENTRY_TYPE = {
  COLUMN: 0,
  COURSE: 1,
  VIP: 2,
  PACKAGE: 3,
  GOODS: 4,
  /** The balance from before the server kept these entries. */
  CARRIED_OVER: 5,
  TEAM: 6,
  MEDAL: 7,
  LESSON_TIP: 8,
  CIRCLE_TIP: 9,
  VIDEO_CHANNEL: 10,
} as const

/**
 * Filters for rewards in money. `PENDING` rewards can be withdrawn only later, when the buyer can't return the order
 * any more.
 */
export const REWARD_STATE = { WITHDRAWABLE: '0', WITHDRAWN: '1', ANY: '2', PENDING: '3' } as const
export const WITHDRAWAL_STATUS = { IN_REVIEW: 0, PAID: 1, FAILED: 2 } as const
/** The response code of `finance` if the user has already received the coins for this payment. */
export const ALREADY_CREDITED_CODE = 601

// Rewards

export interface RewardEntry {
  /** Picture, name and phone number of the buyer. */
  headImg?: string
  nickname?: string
  telephone?: string
  /** The buyer has added the platform in WeCom. Otherwise the reward can't be withdrawn. */
  qwFriend?: boolean
  /** One of `WALLET_ENTRY_TYPE`. */
  type?: number
  /** For tips in the circle. */
  forumName?: string
  /** The reward. Negative if it was taken back after a refund. */
  price?: Amount
  /** What the buyer has paid. */
  dealPrice?: Amount
  orderNo?: string
}

/**
 * Amounts are in yuan or in beans, depending on `rewardType`. From `unUsefulReward` on, the server sends the fields
 * only for money.
 */
export interface IncomeOverview {
  /** One of `REWARD_TYPE`. */
  rewardType?: number
  /** What the user can withdraw or spend. */
  usefulReward?: Amount
  /** What the user has already withdrawn or spent. */
  alreadyUseReward?: Amount
  rewardList?: RewardEntry[]
  /** What can't be withdrawn, because the buyers haven't added the platform in WeCom. */
  unUsefulReward?: Amount
  /** The lowest amount of a withdrawal. */
  minimum?: Amount
  /** A withdrawal is under review. */
  locked?: boolean
  /** 1 if the user has a position in a company. Then they also earn money with companies that they have recommended. */
  companyPosition?: number
  /** The part of `usefulReward` from online sales. */
  usefulOnlineReward?: Amount
  /** The part of `usefulReward` from companies that the user has recommended. */
  usefulRecommendCompanyReward?: Amount
}

export interface RewardOverview {
  /** What the user can withdraw. */
  unusedMoney?: Amount
  /** Everything that the user has ever earned. */
  allMoney?: Amount
  /** The number of withdrawals. */
  rewardHistory?: number
  /** A withdrawal is under review. */
  locked?: boolean
}

/** A reward, like `RewardEntry`. Another endpoint sends it, with other field names. */
export interface SalesRewardRow {
  id?: number | string
  buyUserId?: number
  headimgurl?: string
  nickname?: string
  telephone?: string
  type?: number
  /** The reward. */
  money?: Amount
  /** What the buyer has paid. */
  dealprice?: Amount
  orderCode?: string
}

export interface SalesRewardPage {
  allMoney?: Amount
  /** The user may see the phone numbers of the buyers. */
  hasTelPermission?: boolean
  withdrawalLists?: SalesRewardRow[]
}

export interface RewardEntryDetail {
  headImgUrl?: string
  nickname?: string
  /** The reward. */
  money?: Amount
  /** In ms. */
  incomDate?: number
  /** Picture and name of what was bought. */
  logo?: string
  name?: string
  type?: number
  /** What the buyer has paid. */
  price?: Amount
}

// Withdrawals

export interface WithdrawalRecord {
  id?: number
  /** In ms. */
  handDatetime?: number
  money?: Amount
  /** One of `WITHDRAWAL_STATUS`. */
  status?: number
  /** The part of `money` from online sales. */
  courseMoney?: Amount
  /** The part of `money` from companies that the user has recommended. */
  companyAmount?: Amount
  /** Why the withdrawal has failed. */
  remark?: string
}

export interface WithdrawalHistory {
  /** The sum of all successful withdrawals. */
  usedMoney?: Amount
  rewardHistory?: WithdrawalRecord[]
}

// Health beans

export interface BeanTotals {
  /** The balance. */
  integralSum?: Amount
  integralIncome?: Amount
  /** Negative. */
  integralConsume?: Amount
}

interface IntegralIncomeRow {
  headimgurl?: string
  nickname?: string
  type?: number
  /** The id of the buyer. */
  produceId?: number
  integral?: Amount
  /** What the buyer has paid, in yuan. */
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

// Purchases

/** `type` of a purchase: what the user has bought. */
export const PURCHASE_TYPE = { COLUMN: 0, COURSE: 1, VIP_COLUMN: 2, TEAM_COURSE: 5, TEACHER_COLUMN: 6 } as const

export interface CourseBuyLogEntry {
  orderNo?: string
  img?: string
  title?: string
  label?: string
  /** The part of the price that was paid with health beans. */
  integral?: string
  /** The part of the price that was paid with money, in yuan. */
  price?: string
  /** In ms. */
  payTime?: number
  /** One of `PURCHASE_TYPE`. */
  type?: number
  /** The id of what was bought. */
  id?: number
  /** For a teacher's column: the id of the teacher. */
  writerId?: number
}
