import type { CompanionConf } from '../../../src/apis/records/tickets'
import type { Database } from '../../core/database'
import { rejectRequest } from '../../core/endpoints'
import { DAY } from '../../core/time'
import { findActivity, getActivityEnd, getPracticeRecords, type Activity } from '../practice/activities'
import { OFFLINE_ACTIVITY_ID } from '../practice/activitySeeds'
import { OFFLINE_STRATEGY_ID, SLEEP_STRATEGY_ID, strategies } from '../practice/strategies'

/**
 * What the tickets to practical classes cost, and which activities are open. A strategy is what a class teaches, such
 * as better sleep for children. Each time at which this is taught is an activity.
 */

/** All prices are in cents. */
interface Offer {
  /** What users pay before the next activity is fixed. If the deposit is 0, there is none. */
  presale?: { deposit: number; price: number }
  /** For users who attend the class again. */
  retrainPrice: number
  /** The credits that users need to attend the class again. */
  credits: number
  /** Only if users can bring a child. */
  companion?: Required<CompanionConf>
}

const DEFAULT_OFFER: Offer = { retrainPrice: 9_900, credits: 0 }

/** By the id of the strategy. */
const OFFERS: Record<number, Offer | undefined> = {
  [SLEEP_STRATEGY_ID]: { presale: { deposit: 0, price: 16_900 }, retrainPrice: 4_900, credits: 0 },
  [OFFLINE_STRATEGY_ID]: {
    presale: { deposit: 50_000, price: 268_000 },
    retrainPrice: 60_050,
    credits: 20,
    companion: {
      startAge: 6,
      endAge: 12,
      description: '每位学员可以带一名6至12岁的孩子，孩子不另收费。上课期间有老师陪伴孩子活动。',
    },
  },
}

/** How long a voucher can be exchanged for a ticket. */
export const VOUCHER_VALIDITY_MS = 365 * DAY

/** By the id of the activity. The others have no venue yet. */
export const VENUES: Record<number, string | undefined> = {
  [OFFLINE_ACTIVITY_ID.NEXT]: '杭州市西湖区曙光路120号 三楼报告厅',
  [OFFLINE_ACTIVITY_ID.TODAY]: '上海市徐汇区漕溪北路88号',
  [OFFLINE_ACTIVITY_ID.PAST]: '南京市玄武区中山东路307号',
}

const GRADE_NAMES = ['幼儿园', '一年级', '二年级', '三年级', '四年级', '五年级', '六年级', '初中']
export const GRADES = GRADE_NAMES.map((name, index) => ({ id: index + 1, name }))

export const getOffer = (strategyId: number): Offer => OFFERS[strategyId] ?? DEFAULT_OFFER

/** How many users can attend the class again in this activity. */
export const getRetrainCapacity = ({ id }: Activity) => (id === OFFLINE_ACTIVITY_ID.LATER ? 0 : 20)

/** Users can sign up for an activity until it ends. */
export const isActivityOpen = (db: Database, activity: Activity) => getActivityEnd(activity) > db.now()

export const getOpenActivities = (db: Database, strategyId: number) =>
  getPracticeRecords(db).activities.filter(
    (activity) => activity.strategyId === strategyId && isActivityOpen(db, activity),
  )

/** Rejects the request if there is no such activity. */
export const getActivity = (db: Database, id?: string) => findActivity(db, id) ?? rejectRequest('活动不存在')

/** Rejects the request if there is no such class. */
export const getStrategy = (id?: string | number) =>
  strategies.find((strategy) => strategy.id === Number(id)) ?? rejectRequest('活动不存在')
