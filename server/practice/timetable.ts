import type { LearningItem } from '@/apis/records/practice'
import { chinaTime, DAY, HOUR, midnightBefore } from '../core/time'
import type { Said } from '../core/family'
import type { Run } from '../world/practice/runs'
import { offered, type Piece } from '../world/lessons/content'

/** What an ordinary online run sets for each day: a course, one more for those who like, and a live hour. */

const SLEEP_COLUMN = 11
const LIVE_LINK = '/pages/home/live/Live?id=1'
const RECORDED = [
  { recordFileId: 801, hour: 7 },
  { recordFileId: 803, hour: 12.5 },
]

/** Counts from 1; nothing before the first day and after the last. */
export function dayOf({ starts, days }: Run, now: number): number | undefined {
  const day = Math.floor((now - starts) / DAY) + 1
  return day >= 1 && day <= days ? day : undefined
}

const courseItem = ({ id, title, cover, seconds }: Piece, scheduleId?: number): Said<LearningItem> => ({
  courseId: id,
  scheduleId,
  title,
  picture: cover,
  duration: seconds,
  liveLink: undefined,
  recordingCompletedList: undefined,
})

export function itemsOfToday(run: Run, now: number): Said<LearningItem[]> {
  const day = dayOf(run, now)
  if (!day || run.deliveryMode !== 'ONLINE') return []
  const courses = offered('course', SLEEP_COLUMN).filter(({ path }) => path)
  const subject = `第${day}天直播答疑`
  return [
    courseItem(courses[(day - 1) % courses.length], run.id * 100 + day),
    courseItem(courses[day % courses.length]),
    {
      title: subject,
      picture: '/static/cover/talk-2.png',
      courseId: undefined,
      scheduleId: undefined,
      duration: undefined,
      liveLink: LIVE_LINK,
      recordingCompletedList: RECORDED.map(({ recordFileId, hour }) => {
        const time = midnightBefore(now) + hour * HOUR
        return { recordFileId, subject, startTime: time, replayTime: chinaTime(time) }
      }),
    },
  ]
}
