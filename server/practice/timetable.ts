import type { LearningItem } from '@/apis/records/practice'
import type { Complete } from '../core/endpoints'
import { formatChinaTime, DAY, HOUR, startOfDay } from '../core/time'
import { offered, type Piece } from '../database/lessons/content'
import type { Activity } from '../database/practice/runs'

/** What students of an online class learn on each day: a course, an elective one, and a live meeting. */

const SLEEP_COLUMN_ID = 11
const LIVE_LINK = '/pages/home/live/Live?id=1'
const RECORDINGS = [
  { recordFileId: 801, hour: 7 },
  { recordFileId: 803, hour: 12.5 },
]

/** Counts from 1. Undefined before the first day and after the last. */
export function getDayNumber({ startsAt, days }: Activity, now: number): number | undefined {
  const day = Math.floor((now - startsAt) / DAY) + 1
  return day >= 1 && day <= days ? day : undefined
}

export function getTodaysItems(activity: Activity, now: number): Complete<LearningItem[]> {
  const day = getDayNumber(activity, now)
  if (!day || activity.deliveryMode !== 'ONLINE') return []
  const courses = offered('course', SLEEP_COLUMN_ID).filter(({ path }) => path)
  const course = courses[(day - 1) % courses.length]
  const electiveCourse = courses[day % courses.length]
  const scheduleId = activity.id * 100 + day
  return [toCourseItem(course, scheduleId), toCourseItem(electiveCourse), createLiveItem(day, now)]
}

const toCourseItem = ({ id, title, cover, seconds }: Piece, scheduleId?: number): Complete<LearningItem> => ({
  courseId: id,
  scheduleId,
  title,
  picture: cover,
  duration: seconds,
  liveLink: undefined,
  recordingCompletedList: undefined,
})

function createLiveItem(day: number, now: number): Complete<LearningItem> {
  const title = `第${day}天直播答疑`
  return {
    title,
    picture: '/static/cover/talk-2.png',
    courseId: undefined,
    scheduleId: undefined,
    duration: undefined,
    liveLink: LIVE_LINK,
    recordingCompletedList: RECORDINGS.map(({ recordFileId, hour }) => {
      const startedAt = startOfDay(now) + hour * HOUR
      return { recordFileId, subject: title, startTime: startedAt, replayTime: formatChinaTime(startedAt) }
    }),
  }
}
