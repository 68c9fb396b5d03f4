import { HOUR } from '../core/time'
import { startOf, today, type Day } from '../database/plans/days'
import { readers } from '../database/circle/people'
import { getSeedUser } from '../core/users'
import { defineTable, type Database } from '../core/database'

interface Participant {
  /** Their check-ins are also posted to the learning circle. */
  postsCheckIns: boolean
  /** The times of the check-ins, by day. */
  checkIns: Map<Day, number>
}

export interface Goal {
  id: number
  title: string
  picture: string
  /** When check-ins are accepted, such as `05:00-08:00`. */
  timeLimit: string
  text: string
  /** People in the ranking who aren't users of the mock server. */
  seedRanking: Array<{ nickName: string; headImgUrl: string; accumulatedDay: number }>
  /** By user id. */
  participants: Map<number, Participant>
}

const SEEDS: Array<[title: string, picture: string, timeLimit: string, rankingLength: number, text: string]> = [
  ['喝够八杯水', 'water-3', '00:00-23:59', 46, '把水杯放在看得见的地方，上午四杯，下午四杯。'],
  ['早起', 'summer-2', '05:00-08:00', 620, '拉开窗帘，晒几分钟太阳，身体的时钟就对准了。'],
  ['每天走六千步', 'sport-3', '00:00-23:59', 28, '提前一站下车，饭后和家人散散步，六千步并不远。'],
  ['好好吃早餐', 'food-3', '06:00-09:30', 85, '有主食，有蛋奶，再加一点蔬果，一上午都有精神。'],
  ['亲子共读', 'reading-1', '00:00-23:59', 64, '每天十五分钟，和孩子靠在一起读一本书。'],
  ['十一点前睡', 'sleep-3', '20:00-23:00', 132, '给自己也定一个睡觉的闹钟，手机留在卧室外面。'],
]

/** For some goals, by id: how many days ago the first seed user has checked in. */
const SEED_CHECK_INS: Record<number, number[]> = {
  1: [1, 2, 3, 5, 6, 8, 9, 10, 13, 14, 17, 20, 21, 25, 31, 32, 36, 40],
  2: [4],
  3: [0, 1, 2, 4, 7],
}

export const goals = defineTable((db) =>
  SEEDS.map(([title, picture, timeLimit, rankingLength, text], i): Goal => ({
    id: i + 1,
    title,
    picture: `/static/square/${picture}.png`,
    timeLimit,
    text,
    seedRanking: Array.from({ length: rankingLength }, (_, rank) => {
      const { nickName, headImgUrl } = readers[(rank * 7 + i) % readers.length]
      return { nickName, headImgUrl, accumulatedDay: 2 + Math.floor(120 / (1 + rank / 2)) }
    }),
    participants: createSeedParticipants(db, i + 1),
  })),
)

function createSeedParticipants(db: Database, goalId: number): Goal['participants'] {
  const days = SEED_CHECK_INS[goalId]?.map((daysAgo) => today(db) - daysAgo)
  if (!days) return new Map()
  const checkIns = new Map(days.map((day) => [day, Math.min(db.now(), startOf(day) + 7.2 * HOUR)]))
  return new Map([[getSeedUser(db, 'main').userId, { postsCheckIns: true, checkIns }]])
}
