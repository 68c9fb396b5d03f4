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

/**
 * The final exams of periods that started longer ago than this have an older resource type. The app opens the same page
 * for both.
 */
const OLDER_EXAM_AFTER = 90 * DAY

/** The time of day that the app displays as the opening time of content items, in ms after midnight. */
const OPENING_TIME = 6 * HOUR

/** The same for meetings. */
const MEETING_OPENING_TIME = 19.5 * HOUR

/** The first content item of period 401 has the id 40101. A period can have up to 50 content items. */
const createContentId = (periodId: number, contentNumber: number) => periodId * 100 + contentNumber

/** The first day of period 401 has the id 40151. */
const createDayId = (periodId: number, dayNumber: number) => periodId * 100 + 50 + dayNumber

function createPeriod(db: Database, activity: Activity): Period {
  let lastContentNumber = 0
  const days = SYLLABUS.map(({ subjectId, items }, dayIndex): Day => {
    const number = dayIndex + 1
    const id = createDayId(activity.id, number)
    const startsAt = activity.startsAt + dayIndex * DAY
    const contentItems = items.map((item) => {
      lastContentNumber += 1
      const openingTime = isMeeting(item) ? MEETING_OPENING_TIME : OPENING_TIME
      return {
        ...item,
        id: createContentId(activity.id, lastContentNumber),
        dayId: id,
        displayedOpenAt: startsAt + openingTime,
      }
    })
    return { id, number, startsAt, subjectId, contentItems }
  })

  const contentItems = days.flatMap((day) => day.contentItems)
  const hasOlderExam = db.now() - activity.startsAt > OLDER_EXAM_AFTER
  const exam = contentItems.find(({ type }) => type === 'FINAL_EXAM')
  if (exam && hasOlderExam) exam.resourceType = 'EXAM'
  return { activity, days, contentItems }
}

export const getStudyPeriods = defineTable((db) => {
  // Endpoints call the class programme "Zarvic".
  const activities = getPracticeRecords(db).activities.filter(({ deliveryMode }) => deliveryMode === 'ZARVIC')
  return activities.map((activity) => createPeriod(db, activity))
})

export const findPeriod = (db: Database, id: number | string | undefined) =>
  getStudyPeriods(db).find(({ activity }) => activity.id === Number(id))

/**
 * Whether students can open a content item. They can from midnight on, not only from the opening time that the app
 * displays.
 */
export const isOpen = (db: Database, { displayedOpenAt }: ContentItem) => startOfDay(displayedOpenAt) <= db.now()
