/**
 * What practical classes cost, who can attend them, and which activities are open for sign-up. The API calls a class a
 * strategy, and each run of the class an activity.
 */

import type { CompanionConf } from '../../../src/apis/records/classSignUp'
import type { Database } from '../../core/database'
import { DAY } from '../../core/time'
import { getPracticeRecords, hasActivityEnded, type Activity } from '../practice/activities'
import { OFFLINE_ACTIVITY_ID } from '../practice/activitySeeds'
import { OFFLINE_STRATEGY_ID, SLEEP_STRATEGY_ID } from '../practice/strategies'

/** All prices are in cents. The price of an ordinary ticket is that of the activity. */
interface Offer {
  /**
   * What users can pay before the date of the next activity is fixed. If the `deposit` is 0, they can only pay the
   * whole price.
   */
  presale?: { deposit: number; price: number }
  /** The price for users who attend the class again. */
  retrainPrice: number
  /** How many credits users need to attend the class again. They keep the credits. */
  requiredCredits: number
  /** The rules for a child whom users bring, called a companion in the API. Missing if they can't bring one. */
  companion?: Required<CompanionConf>
}

const DEFAULT_OFFER: Offer = { retrainPrice: 9_900, requiredCredits: 0 }

/** What each class costs, by the id of its strategy. All others have the `DEFAULT_OFFER`. */
const OFFERS: Record<number, Offer | undefined> = {
  [SLEEP_STRATEGY_ID]: { presale: { deposit: 0, price: 16_900 }, retrainPrice: 4_900, requiredCredits: 0 },
  [OFFLINE_STRATEGY_ID]: {
    presale: { deposit: 50_000, price: 268_000 },
    retrainPrice: 60_050, // Not a whole number of yuan, so that the app has to show decimals.
    requiredCredits: 20,
    companion: {
      startAge: 6,
      endAge: 12,
      description: '每位学员可以带一名6至12岁的孩子，孩子不另收费。上课期间有老师陪伴孩子活动。',
    },
  },
}

/** How long a voucher can be exchanged for a ticket. */
export const VOUCHER_VALIDITY_MS = 365 * DAY

/** The addresses at which activities take place, by the id of the activity. The others have no venue yet. */
export const VENUES: Record<number, string | undefined> = {
  [OFFLINE_ACTIVITY_ID.NEXT]: '杭州市西湖区曙光路120号 三楼报告厅',
  [OFFLINE_ACTIVITY_ID.TODAY]: '上海市徐汇区漕溪北路88号',
  [OFFLINE_ACTIVITY_ID.PAST]: '南京市玄武区中山东路307号',
}

const GRADE_NAMES = ['幼儿园', '一年级', '二年级', '三年级', '四年级', '五年级', '六年级', '初中']

/** The school grades of children whom users bring. */
export const GRADES = GRADE_NAMES.map((name, index) => ({ id: index + 1, name }))

export const getOffer = (strategyId: number): Offer => OFFERS[strategyId] ?? DEFAULT_OFFER

const RETRAIN_CAPACITY = 20

/**
 * Returns how many users can attend the class again in this activity. In `LATER`, these places are always sold out, so
 * that somebody who explores the app can see how that looks.
 */
export const getRetrainCapacity = ({ id }: Activity) => (id === OFFLINE_ACTIVITY_ID.LATER ? 0 : RETRAIN_CAPACITY)

/** Whether users can sign up for an activity. They can until it ends. */
export const isActivityOpen = (db: Database, activity: Activity) => !hasActivityEnded(db, activity)

export const getOpenActivities = (db: Database, strategyId: number) =>
  getPracticeRecords(db).activities.filter(
    (activity) => activity.strategyId === strategyId && isActivityOpen(db, activity),
  )
