/**
 * Refresher courses (复训) are events for people who repeat a training. The app calls the tickets for them electronic
 * tickets.
 */

import { defineTable, type Database } from '../core/database'
import { throwRejection } from '../core/endpoints'
import { DAY, HOUR, startOfDay } from '../core/time'
import { TRAINING_ID } from '../database/training/trainingSeeds'

export interface RefresherCourse {
  id: number
  title: string
  pictureName: string
  address: string
  startsAt: number
  /** In cents. */
  price: number
  /** How many tickets there are in total. */
  capacity: number
  /** If this is false, the buyer gets the assistant whose link they have opened. */
  buyerChoosesAssistant: boolean
}

/**
 * The ids of the courses that the mock server starts with. Most are named after what the user `main` has done there:
 * for example, they have asked for a refund of their ticket for `REFUND_APPLIED`. These tickets are in
 * `electronicTickets.ts`.
 */
export const REFRESHER_ID = {
  ON_SALE: 201,
  /** The buyer can't choose an assistant, and gets the one whose link they have opened. */
  ASSISTANT_FROM_LINK: 202,
  /** The course has the id of a camp, so holders of its ticket can order the lodging of that camp. */
  BOUGHT: TRAINING_ID.BOUGHT_ALONE,
  UNPAID: 203,
  REFUND_APPLIED: 204,
  REFUNDED: 205,
  REFUND_REFUSED: 206,
  CHECKED_IN: 207,
  SOLD_OUT: 208,
  PAST: 209,
} as const

/** Each venue has one price for all of its courses, in cents. */
const IN_HANGZHOU = { address: '杭州 湖畔研修中心', price: 38_000 }
const IN_CHENGDU = { address: '成都 锦江书院', price: 30_000 }

interface Seed extends Pick<RefresherCourse, 'id' | 'title' | 'pictureName' | 'address' | 'price'> {
  startsInDays: number
  /** 30 by default. */
  capacity?: number
  /** True by default. */
  buyerChoosesAssistant?: boolean
}
const SEEDS: Seed[] = [
  { id: REFRESHER_ID.ON_SALE, title: '亲子沟通复训', pictureName: 'talk-1', startsInDays: 15, ...IN_HANGZHOU },
  {
    id: REFRESHER_ID.ASSISTANT_FROM_LINK,
    title: '家庭营养复训',
    pictureName: 'food-2',
    startsInDays: 22,
    ...IN_CHENGDU,
    buyerChoosesAssistant: false,
  },
  { id: REFRESHER_ID.BOUGHT, title: '儿童睡眠调理实训营复训', pictureName: 'sleep-2', startsInDays: 12, ...IN_CHENGDU },
  { id: REFRESHER_ID.UNPAID, title: '情绪疏导复训', pictureName: 'emotion-2', startsInDays: 18, ...IN_HANGZHOU },
  { id: REFRESHER_ID.REFUND_APPLIED, title: '护眼与体态复训', pictureName: 'eyes-1', startsInDays: 10, ...IN_CHENGDU },
  { id: REFRESHER_ID.REFUNDED, title: '亲子阅读复训', pictureName: 'reading-1', startsInDays: 8, ...IN_HANGZHOU },
  { id: REFRESHER_ID.REFUND_REFUSED, title: '家庭运动复训', pictureName: 'sport-2', startsInDays: 2, ...IN_CHENGDU },
  { id: REFRESHER_ID.CHECKED_IN, title: '习惯养成复训', pictureName: 'habit-1', startsInDays: -1, ...IN_HANGZHOU },
  {
    id: REFRESHER_ID.SOLD_OUT,
    title: '爸爸成长复训',
    pictureName: 'father-2',
    startsInDays: 25,
    ...IN_CHENGDU,
    capacity: 0,
  },
  { id: REFRESHER_ID.PAST, title: '入园适应复训', pictureName: 'school-1', startsInDays: -30, ...IN_HANGZHOU },
]

export const getRefresherCourses = defineTable((db): RefresherCourse[] =>
  SEEDS.map(({ startsInDays, ...seed }) => ({
    capacity: 30,
    buyerChoosesAssistant: true,
    ...seed,
    startsAt: startOfDay(db.now()) + startsInDays * DAY + 9 * HOUR,
  })),
)

/** Rejects the request if there is no such course. */
export const getRefresherCourse = (db: Database, id: number | string | undefined) =>
  getRefresherCourses(db).find((course) => course.id === Number(id)) ?? throwRejection('门票不存在或已下架')
