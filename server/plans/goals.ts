import { HOUR } from '../core/time'
import { startOf, today, type Day } from '../world/plans/days'
import { readers } from '../world/circle/people'
import { seeded } from '../core/members'
import { slice, type World } from '../core/world'

/** The older goals: fixed ones that members add, each with its hours. */

interface Keeper {
  /** Their check-ins go into the circle. */
  posts: boolean
  /** When they checked in on each day. */
  clocked: Map<Day, number>
}

export interface Goal {
  id: number
  title: string
  picture: string
  timeLimit: string
  text: string
  /** Those who kept it before this world began, the longest first. */
  crowd: Array<{ nickName: string; headImgUrl: string; accumulatedDay: number }>
  keepers: Map<number, Keeper>
}

const ROWS: Array<[title: string, picture: string, timeLimit: string, crowd: number, text: string]> = [
  ['喝够八杯水', 'water-3', '00:00-23:59', 46, '把水杯放在看得见的地方，上午四杯，下午四杯。'],
  ['早起', 'summer-2', '05:00-08:00', 620, '拉开窗帘，晒几分钟太阳，身体的时钟就对准了。'],
  ['每天走六千步', 'sport-3', '00:00-23:59', 28, '提前一站下车，饭后和家人散散步，六千步并不远。'],
  ['好好吃早餐', 'food-3', '06:00-09:30', 85, '有主食，有蛋奶，再加一点蔬果，一上午都有精神。'],
  ['亲子共读', 'reading-1', '00:00-23:59', 64, '每天十五分钟，和孩子靠在一起读一本书。'],
  ['十一点前睡', 'sleep-3', '20:00-23:00', 132, '给自己也定一个睡觉的闹钟，手机留在卧室外面。'],
]

/** The first member's goals, with how many days ago they checked in. */
const KEPT: Record<number, number[]> = {
  1: [1, 2, 3, 5, 6, 8, 9, 10, 13, 14, 17, 20, 21, 25, 31, 32, 36, 40],
  2: [4],
  3: [0, 1, 2, 4, 7],
}

function keepersOf(world: World, id: number): Goal['keepers'] {
  const days = KEPT[id]?.map((ago) => today(world) - ago)
  if (!days) return new Map()
  const clocked = new Map(days.map((day) => [day, Math.min(world.now(), startOf(day) + 7.2 * HOUR)]))
  return new Map([[seeded(world, 0).userId, { posts: true, clocked }]])
}

export const goals = slice((world) =>
  ROWS.map(([title, picture, timeLimit, size, text], i): Goal => ({
    id: i + 1,
    title,
    picture: `/static/square/${picture}.png`,
    timeLimit,
    text,
    crowd: Array.from({ length: size }, (_, place) => {
      const { nickName, headImgUrl } = readers[(place * 7 + i) % readers.length]
      return { nickName, headImgUrl, accumulatedDay: 2 + Math.floor(120 / (1 + place / 2)) }
    }),
    keepers: keepersOf(world, i + 1),
  })),
)
