/** The goals that exist when the mock server starts, with their rankings and the check-ins of the user `main`. */

import type { Database } from '../core/database'
import { HOUR } from '../core/time'
import { getSeedUser } from '../core/users'
import { readers } from '../database/circle/people'
import { getStartOfDayInChina, getToday } from '../database/plans/days'
import type { Goal, Participation } from './goals'

interface GoalSeed extends Pick<Goal, 'title' | 'timeLimit' | 'text'> {
  /** The name of the picture without its extension. */
  picture: string
  rankingLength: number
  /** How many days ago the user `main` has checked in, 0 for today. Missing if this user hasn't chosen the goal. */
  daysAgoOfCheckIns?: number[]
}

/** The position of a goal determines its id, starting at 1. So new goals have to be added at the end. */
const SEEDS: GoalSeed[] = [
  {
    title: '喝够八杯水',
    picture: 'water-3',
    timeLimit: '00:00-23:59',
    rankingLength: 46,
    text: '把水杯放在看得见的地方，上午四杯，下午四杯。',
    daysAgoOfCheckIns: [1, 2, 3, 5, 6, 8, 9, 10, 13, 14, 17, 20, 21, 25, 31, 32, 36, 40],
  },
  {
    title: '早起',
    picture: 'summer-2',
    timeLimit: '05:00-08:00',
    rankingLength: 620,
    text: '拉开窗帘，晒几分钟太阳，身体的时钟就对准了。',
    daysAgoOfCheckIns: [4],
  },
  {
    title: '每天走六千步',
    picture: 'sport-3',
    timeLimit: '00:00-23:59',
    rankingLength: 28,
    text: '提前一站下车，饭后和家人散散步，六千步并不远。',
    daysAgoOfCheckIns: [0, 1, 2, 4, 7],
  },
  {
    title: '好好吃早餐',
    picture: 'food-3',
    timeLimit: '06:00-09:30',
    rankingLength: 85,
    text: '有主食，有蛋奶，再加一点蔬果，一上午都有精神。',
  },
  {
    title: '亲子共读',
    picture: 'reading-1',
    timeLimit: '00:00-23:59',
    rankingLength: 64,
    text: '每天十五分钟，和孩子靠在一起读一本书。',
  },
  {
    title: '十一点前睡',
    picture: 'sleep-3',
    timeLimit: '20:00-23:00',
    rankingLength: 132,
    text: '给自己也定一个睡觉的闹钟，手机留在卧室外面。',
  },
]

/** Readers next to each other have similar nicknames, so a ranking only takes every seventh. */
const READER_STEP = 7

/** 07:12. This is within the time limits of all goals that the user `main` has chosen. */
const SEED_CHECK_IN_HOUR = 7.2

export const createSeedGoals = (db: Database): Goal[] =>
  SEEDS.map(({ title, picture, timeLimit, rankingLength, text, daysAgoOfCheckIns }, index) => ({
    id: index + 1,
    title,
    picture: `/static/square/${picture}.png`,
    timeLimit,
    text,
    seedRanking: createSeedRanking(rankingLength, index),
    participants: createSeedParticipants(db, daysAgoOfCheckIns),
  }))

/**
 * Creates a ranking from the readers of the circle, with another order for each goal. A long ranking contains them
 * several times.
 */
const createSeedRanking = (length: number, goalIndex: number): Goal['seedRanking'] =>
  Array.from({ length }, (_, index) => {
    const { nickName, headImgUrl } = readers[(index * READER_STEP + goalIndex) % readers.length]
    // The first reader has checked in on 122 days, and the last ones of a long ranking on 2.
    const accumulatedDay = 2 + Math.floor(120 / (1 + index / 2))
    return { nickName, headImgUrl, accumulatedDay }
  })

/** Returns the participation of the user `main`, if this user has chosen the goal. */
function createSeedParticipants(db: Database, daysAgoOfCheckIns: number[] | undefined): Goal['participants'] {
  if (!daysAgoOfCheckIns) return new Map()
  const checkIns: Participation['checkIns'] = new Map()
  for (const daysAgo of daysAgoOfCheckIns) {
    const day = getToday(db) - daysAgo
    const usualTime = getStartOfDayInChina(day) + SEED_CHECK_IN_HOUR * HOUR
    // Before 07:12, today's check-in would be in the future.
    checkIns.set(day, Math.min(db.now(), usualTime))
  }
  return new Map([[getSeedUser(db, 'main').userId, { postsCheckIns: true, checkIns }]])
}
