/**
 * The schedule of the class programme, in which parents study for a "parenting license". The programme is taught
 * several times a year, and each time is called a period. A period has fifteen learning days, and each day has several
 * content items, such as lessons and meetings.
 */

import { defineTable, type Database } from '../../core/database'
import { DAY, HOUR, startOfDay } from '../../core/time'
import { getPracticeRecords, type Activity } from '../practice/activities'
import { isMeeting, SYLLABUS, type SyllabusItem } from './syllabus'

/** An item of the syllabus in the schedule of one period. */
export interface ContentItem extends SyllabusItem {
  id: number
  /** Older endpoints call this `scheduleId`. */
  dayId: number
  /** The opening time that the app displays. In fact, the item opens at midnight before it: see `isOpen`. */
  displayedOpenAt: number
}

export interface Day {
  id: number
  /** The position in the period, from 1. */
  number: number
  /** Midnight at the beginning of the day. */
  startsAt: number
  /** `null` for the first and the last day, which belong to no subject. */
  subjectId: number | null
  contentItems: ContentItem[]
}

export interface Period {
  /** Practical classes of all kinds are stored as activities. The id of the activity is also the id of the period. */
  activity: Activity
  days: Day[]
  /** The content items of all days. */
  contentItems: ContentItem[]
}

/** If a period started longer ago than this, its final exam belongs to the older exam system. */
const OLDER_EXAM_AFTER = 90 * DAY

/** The times of day that the app displays as opening times, in ms after midnight. */
const OPENING_TIME = 6 * HOUR
const MEETING_OPENING_TIME = 19.5 * HOUR

/** The first content item of period 401 has the id 40101. A period can have up to 50 content items. */
const createContentId = (periodId: number, contentNumber: number) => periodId * 100 + contentNumber
/** The first day of period 401 has the id 40151. */
const createDayId = (periodId: number, dayNumber: number) => periodId * 100 + 50 + dayNumber

function createPeriod(db: Database, activity: Activity): Period {
  const hasOlderExam = db.now() - activity.startsAt > OLDER_EXAM_AFTER
  const period: Period = { activity, days: [], contentItems: [] }
  SYLLABUS.forEach(({ subjectId, items }, dayIndex) => {
    const number = dayIndex + 1
    const startsAt = activity.startsAt + dayIndex * DAY
    const day: Day = { id: createDayId(activity.id, number), number, startsAt, subjectId, contentItems: [] }
    period.days.push(day)
    for (const item of items) {
      const id = createContentId(activity.id, period.contentItems.length + 1)
      const contentItem = createContentItem(item, id, day, hasOlderExam)
      day.contentItems.push(contentItem)
      period.contentItems.push(contentItem)
    }
  })
  return period
}

function createContentItem(item: SyllabusItem, id: number, day: Day, hasOlderExam: boolean): ContentItem {
  const isOlderExam = item.type === 'FINAL_EXAM' && hasOlderExam
  const openingTime = isMeeting(item) ? MEETING_OPENING_TIME : OPENING_TIME
  return {
    ...item,
    id,
    resourceType: isOlderExam ? 'EXAM' : item.resourceType,
    dayId: day.id,
    displayedOpenAt: day.startsAt + openingTime,
  }
}

export const getStudyPeriods = defineTable((db) => {
  // Endpoints call the class programme "Zarvic".
  const activities = getPracticeRecords(db).activities.filter(({ deliveryMode }) => deliveryMode === 'ZARVIC')
  return activities.map((activity) => createPeriod(db, activity))
})

export const findPeriod = (db: Database, id: number | string | undefined) =>
  getStudyPeriods(db).find(({ activity }) => activity.id === Number(id))

/** Students can open a content item from midnight on, not only from the opening time that the app displays. */
export const isOpen = (db: Database, { displayedOpenAt }: ContentItem) => startOfDay(displayedOpenAt) <= db.now()
