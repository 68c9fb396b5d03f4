/**
 * Records of the wallet: rewards, withdrawals, coins and purchases. Field names are the server's.
 *
 * Users earn rewards when others order something through their links, or send them tips. Some users earn money, which
 * they can withdraw. All others earn health beans (健康豆), with which they can pay in the app. The server calls beans
 * "integral". Coins are different: users buy them with money, and spend them in the app, for example on tips.
 */

import type { CodeOf } from '@/utils/codes'
import type { Amount } from '@/utils/prices'

/** The `rewardType` of the income page. */
export const REWARD_TYPE = { BEANS: 0, MONEY: 1 } as const

/** Where the money goes. The request for a withdrawal sends this as `rewardType`, although it isn't a `REWARD_TYPE`. */
export const WITHDRAWAL_METHOD = { ALIPAY: 0, WECHAT: 2 } as const

/**
 * The `type` of an entry: what a user got a reward for, or spent beans on. Purchases have other codes: see
 * `PURCHASE_TYPE`.
 */
export const WALLET_ENTRY_TYPE = {
  COLUMN: 0,
  COURSE: 1,
  VIP: 2,
  PACKAGE: 3,
  GOODS: 4,
  /** The balance from before the server kept these entries. */
  CARRIED_OVER: 5,
  /** A team column. */
  TEAM: 6,
  /** A reward for a medal. */
  MEDAL: 7,
  LESSON_TIP: 8,
  CIRCLE_TIP: 9,
  /** Income from the platform's video channel in WeChat (视频号). */
  VIDEO_CHANNEL: 10,
} as const

/**
 * Filters for rewards in money. `PENDING` rewards can't be withdrawn until the buyer can no longer return the order.
 * `NOT_WITHDRAWN` includes the rewards that can't be withdrawn for the reason given at `unUsefulReward`. The server
 * expects strings.
 */
export const REWARD_STATE = { NOT_WITHDRAWN: '0', WITHDRAWN: '1', ANY: '2', PENDING: '3' } as const

export const WITHDRAWAL_STATUS = { IN_REVIEW: 0, PAID: 1, FAILED: 2 } as const

/**
 * The endpoint `finance` credits the coins that a user has bought. It responds with this code if it has already
 * credited this payment.
 */
export const ALREADY_CREDITED_CODE = 601

// Rewards

/** A reward on the income page. */
export interface RewardEntry {
  /** The buyer's avatar. */
  headImg?: string
  /** The buyer's name. */
  nickname?: string
  /** The buyer's phone number. */
  telephone?: string
  /** Whether the buyer has added the platform in WeCom. If not, the reward can't be withdrawn. */
  qwFriend?: boolean
  type?: CodeOf<typeof WALLET_ENTRY_TYPE>
  /** For tips in the circle. */
  forumName?: string
  /** The reward. Negative if it was taken back after a refund. */
  price?: Amount
  /** What the buyer has paid. */
  dealPrice?: Amount
  orderNo?: string
}

/** What the income page shows. Amounts are in yuan or in beans, depending on `rewardType`. */
export interface IncomeOverview extends MoneyIncome {
  rewardType?: CodeOf<typeof REWARD_TYPE>
  /** What the user can withdraw or spend. */
  usefulReward?: Amount
  /** What the user has already withdrawn or spent. */
  alreadyUseReward?: Amount
  rewardList?: RewardEntry[]
}

/** The server sends these fields only for rewards in money. */
interface MoneyIncome {
  /** What can't be withdrawn, because the buyers haven't added the platform in WeCom. */
  unUsefulReward?: Amount
  /** The lowest amount of a withdrawal. */
  minimum?: Amount
  /** Whether a withdrawal is under review. */
  locked?: boolean
  /**
   * 1 if the user has a position in a company. Such users also earn money with companies that they have recommended.
   */
  companyPosition?: number
  /** The part of `usefulReward` from online sales. */
  usefulOnlineReward?: Amount
  /** The part of `usefulReward` from companies that the user has recommended. */
  usefulRecommendCompanyReward?: Amount
}

/** The user's rewards in money, as the page for sales (分享管理) shows them. */
export interface RewardOverview {
  /** What the user can withdraw. */
  unusedMoney?: Amount
  /** Everything that the user has ever earned. */
  allMoney?: Amount
  /** The number of withdrawals. */
  rewardHistory?: number
  /** Whether a withdrawal is under review. */
  locked?: boolean
}

/** A reward in the list of the user's sales. The fields have other names than in `RewardEntry`. */
export interface SalesRewardRow {
  id?: number | string
  buyUserId?: number
  headimgurl?: string
  nickname?: string
  telephone?: string
  type?: CodeOf<typeof WALLET_ENTRY_TYPE>
  /** The reward. */
  money?: Amount
  /** What the buyer has paid. */
  dealprice?: Amount
  orderCode?: string
}

export interface SalesRewardPage {
  allMoney?: Amount
  /** Whether the user may see the phone numbers of the buyers. */
  hasTelPermission?: boolean
  /** Despite its name, these are rewards, and not withdrawals. */
  withdrawalLists?: SalesRewardRow[]
}

/** A reward on its own page. */
export interface RewardEntryDetail {
  headImgUrl?: string
  nickname?: string
  /** The reward. */
  money?: Amount
  /** In ms. */
  incomDate?: number
  /** The picture of what was bought. */
  logo?: string
  /** The name of what was bought. */
  name?: string
  type?: CodeOf<typeof WALLET_ENTRY_TYPE>
  /** What the buyer has paid. In `RewardEntry`, `price` is the reward. */
  price?: Amount
}

// Withdrawals

export interface WithdrawalRecord {
  id?: number
  /** In ms. */
  handDatetime?: number
  money?: Amount
  status?: CodeOf<typeof WITHDRAWAL_STATUS>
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

/** Beans that the user has earned. */
interface IntegralIncomeRow {
  headimgurl?: string
  nickname?: string
  type?: CodeOf<typeof WALLET_ENTRY_TYPE>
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

/** Beans that the user has spent. */
interface IntegralConsumeRow {
  type?: CodeOf<typeof WALLET_ENTRY_TYPE>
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

/** The `type` of a purchase: what the user has bought. Entries have other codes: see `WALLET_ENTRY_TYPE`. */
export const PURCHASE_TYPE = { COLUMN: 0, COURSE: 1, VIP_COLUMN: 2, TEAM_COURSE: 5, TEACHER_COLUMN: 6 } as const

/** A column or a course that the user has bought. */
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
  type?: CodeOf<typeof PURCHASE_TYPE>
  /** The id of what was bought. */
  id?: number
  /** For a teacher's column: the id of the teacher. */
  writerId?: number
}
