/** The broadcasts that play in the app itself, and not in the live web app. Their status follows from the time. */

import { BROADCAST_STATUS } from '../../src/apis/records/live'
import { HOUR, MINUTE } from '../core/time'
import { defineTable, type Database } from '../core/database'

interface StoredBroadcast {
  id: number
  title: string
  /** The paragraphs of the introduction. */
  introduction: string[]
  /** The topic of the cover picture. `server/core/pictures/topics.ts` lists them. */
  topic: string
  startsAt: number
  durationMs: number
  courseIds: number[]
  currentViewers: number
  totalViewers: number
  /** If true, the broadcast only appears on the preview pages, on which the staff check broadcasts. */
  isPreviewOnly?: boolean
}

/** The mock server may run for this long, and should always have a live broadcast and an upcoming one. */
const MAX_UPTIME_MS = 48 * HOUR

/** The stream is available this long before the broadcast starts. */
const STREAM_LEAD_TIME_MS = 5 * MINUTE

export const getBroadcasts = defineTable((db): StoredBroadcast[] => {
  const thisHour = Math.floor(db.now() / HOUR) * HOUR
  /** What the live broadcast and its rehearsal have in common. */
  const sharedByLiveBroadcasts = {
    title: '睡眠答疑：今晚就能用的七个办法',
    introduction: ['几点上床才合适？怕黑怎么办？林老师在线回答家长问得最多的睡眠问题。', '适合 3 到 10 岁孩子的家长。'],
    topic: 'sleep',
    startsAt: thisHour,
    durationMs: MAX_UPTIME_MS,
    courseIds: [2001, 2003, 2006],
  }
  return [
    { ...sharedByLiveBroadcasts, id: 1, currentViewers: 326, totalViewers: 1208 },
    {
      id: 2,
      title: '开学前，把早餐安排好',
      introduction: ['十分钟做好一顿像样的早餐，孩子愿意吃，大人不慌张。', '直播中会演示三种搭配，欢迎带着问题来。'],
      topic: 'food',
      startsAt: thisHour + MAX_UPTIME_MS + 3 * HOUR,
      durationMs: HOUR,
      courseIds: [2011],
      currentViewers: 0,
      totalViewers: 0,
    },
    {
      id: 3,
      title: '近视防控，家长能做什么',
      introduction: ['从户外时间到读写姿势，讲清楚哪些有用，哪些不必花钱。'],
      topic: 'eyes',
      startsAt: thisHour - 72 * HOUR,
      durationMs: 85 * MINUTE + 25_000,
      courseIds: [],
      currentViewers: 0,
      totalViewers: 4862,
    },
    {
      ...sharedByLiveBroadcasts,
      id: 4,
      title: '彩排：睡眠答疑',
      currentViewers: 3,
      totalViewers: 3,
      isPreviewOnly: true,
    },
  ]
})

export function getBroadcastStatus(db: Database, { startsAt, durationMs }: StoredBroadcast) {
  const now = db.now()
  if (now < startsAt - STREAM_LEAD_TIME_MS) return BROADCAST_STATUS.ANNOUNCED
  if (now < startsAt) return BROADCAST_STATUS.PREPARING
  return now < startsAt + durationMs ? BROADCAST_STATUS.LIVE : BROADCAST_STATUS.ENDED
}
