import { BROADCAST } from '../../src/apis/records/live'
import { HOUR, MINUTE } from '../core/time'
import { slice, type World } from '../core/world'

/** The older broadcasts, which play in the app itself. The clock alone decides their state. */

interface SeededBroadcast {
  id: number
  title: string
  about: string[]
  topic: string
  airtime: number
  seconds: number
  courses: number[]
  /** Watching now, and all who ever have. */
  watching: number
  viewers: number
  /** Only the preview pages see it. */
  unpublished?: boolean
}

/** So long before its start a broadcast's stream is on. */
const WARM_UP = 5 * MINUTE

export const broadcasts = slice((world): SeededBroadcast[] => {
  const thisHour = Math.floor(world.now() / HOUR) * HOUR
  const sleep = {
    title: '睡眠答疑：今晚就能用的七个办法',
    about: ['几点上床才合适？怕黑怎么办？林老师在线回答家长问得最多的睡眠问题。', '适合 3 到 10 岁孩子的家长。'],
    topic: 'sleep',
    airtime: thisHour,
    seconds: 48 * 3600,
    courses: [2001, 2003, 2006],
  }
  return [
    { ...sleep, id: 1, watching: 326, viewers: 1208 },
    {
      id: 2,
      title: '开学前，把早餐安排好',
      about: ['十分钟做好一顿像样的早餐，孩子愿意吃，大人不慌张。', '直播中会演示三种搭配，欢迎带着问题来。'],
      topic: 'food',
      airtime: thisHour + 27 * HOUR,
      seconds: 3600,
      courses: [2011],
      watching: 0,
      viewers: 0,
    },
    {
      id: 3,
      title: '近视防控，家长能做什么',
      about: ['从户外时间到读写姿势，讲清楚哪些有用，哪些不必花钱。'],
      topic: 'eyes',
      airtime: thisHour - 72 * HOUR,
      seconds: 5125,
      courses: [],
      watching: 0,
      viewers: 4862,
    },
    { ...sleep, id: 4, title: '彩排：睡眠答疑', watching: 3, viewers: 3, unpublished: true },
  ]
})

export function statusOf(world: World, { airtime, seconds }: SeededBroadcast) {
  const sinceStart = world.now() - airtime
  if (sinceStart < -WARM_UP) return BROADCAST.ANNOUNCED
  if (sinceStart < 0) return BROADCAST.PREPARING
  return sinceStart < seconds * 1000 ? BROADCAST.LIVE : BROADCAST.ENDED
}
