/** What the students of an online class learn on each day: a required course, an elective one, and a live meeting. */

import type { LearningItem } from '../../src/apis/records/practice'
import type { Complete } from '../core/endpoints'
import { DAY, formatChinaTime, HOUR, startOfDay } from '../core/time'
import type { Lesson } from '../database/lessons/lesson'
import { getListedLessons } from '../database/lessons/lessons'
import type { Activity } from '../database/practice/activities'

/** The series of lessons about sleep, which the API calls a column. All online classes take their courses from it. */
const SLEEP_COLUMN_ID = 11
const LIVE_LINK = '/pages/home/live/Live?id=1'

/**
 * The recordings of today's meeting, and the hours at which they began. They are available all day, even before these
 * hours, so that the app always has a replay to show. `live/replays.ts` has their videos.
 */
const RECORDINGS = [
  { recordFileId: 801, startHour: 7 },
  { recordFileId: 803, startHour: 12.5 },
]

/**
 * Returns which day of the activity it is, counted from 1. Returns `undefined` before the first day and after the last.
 */
export function getDayNumber({ startsAt, days }: Activity, now: number): number | undefined {
  const dayNumber = Math.floor((now - startsAt) / DAY) + 1
  return dayNumber >= 1 && dayNumber <= days ? dayNumber : undefined
}

/**
 * Returns what the students learn today. The list is empty for offline classes, and for the class programme, which has
 * a timetable of its own.
 */
export function getTodaysItems(activity: Activity, now: number): Complete<LearningItem>[] {
  const dayNumber = getDayNumber(activity, now)
  if (!dayNumber || activity.deliveryMode !== 'ONLINE') return []
  const coursesWithAudio = getListedLessons('course', SLEEP_COLUMN_ID).filter(({ audioPath }) => audioPath)
  const requiredCourse = coursesWithAudio[(dayNumber - 1) % coursesWithAudio.length]
  const electiveCourse = coursesWithAudio[dayNumber % coursesWithAudio.length] // Tomorrow, this one is required.
  const scheduleId = activity.id * 100 + dayNumber // Unique for each day of each activity.
  return [toCourseItem(requiredCourse, scheduleId), toCourseItem(electiveCourse), createLiveItem(dayNumber, now)]
}

/** Converts a course to an item of the timetable. Only required courses have a `scheduleId`. */
const toCourseItem = ({ id, title, cover, audioSeconds }: Lesson, scheduleId?: number): Complete<LearningItem> => ({
  courseId: id,
  scheduleId,
  title,
  picture: cover,
  duration: audioSeconds,
  liveLink: undefined,
  recordingCompletedList: undefined,
})

function createLiveItem(dayNumber: number, now: number): Complete<LearningItem> {
  const title = `第${dayNumber}天直播答疑`
  return {
    title,
    picture: '/static/cover/talk-2.png',
    courseId: undefined,
    scheduleId: undefined,
    duration: undefined,
    liveLink: LIVE_LINK,
    recordingCompletedList: RECORDINGS.map(({ recordFileId, startHour }) => {
      const startedAt = startOfDay(now) + startHour * HOUR
      return { recordFileId, subject: title, startTime: startedAt, replayTime: formatChinaTime(startedAt) }
    }),
  }
}
