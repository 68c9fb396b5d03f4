/** What users have studied since the mock server was started, according to the app's reports. */

import { addCreditEntry } from '../account/credits'
import { addMedalProgress, getMedalProgress } from '../circle/medals'
import { getPeople } from '../circle/people'
import { DAY, startOfDay } from '../../core/time'
import { defineTable, type Database } from '../../core/database'
import { getOrCreate } from '../../core/lists'

interface StudyActivity {
  /** How many lessons the user has finished in the seed data. They aren't among the `finishedItems`. */
  seedLessonCount: number
  seconds: number
  /** The keys of the lessons, articles and videos that the user has finished. `getItemKey` returns them. */
  finishedItems: Set<string>
  /**
   * The start of the latest day on which the user has studied. In the seed data, everybody has studied until yesterday.
   */
  lastStudyDay: number
}

/** The seed data has no study times, so each of its lessons counts as a quarter of an hour. */
const SEED_LESSON_MINUTES = 15

/** The activity of each user, by the user's id. */
const getActivities = defineTable(() => new Map<number, StudyActivity>())

const getOrCreateActivity = (db: Database, userId: number): StudyActivity =>
  getOrCreate(getActivities(db), userId, () => ({
    // At this point, the medal only counts the lessons of the seed data. All others are added by `recordFinishedItem`.
    seedLessonCount: getMedalProgress(db, userId).lessons ?? 0,
    seconds: 0,
    finishedItems: new Set(),
    lastStudyDay: getYesterday(db),
  }))

const getYesterday = (db: Database) => startOfDay(db.now()) - DAY

/**
 * Identifies an item among those of all kinds, because ids are only unique within a kind, such as `course` or `audio`.
 */
const getItemKey = (kind: string, id: number | string) => `${kind} ${id}`

export function addStudyTime(db: Database, userId: number, seconds: number) {
  getOrCreateActivity(db, userId).seconds += seconds
  countTodayInStreak(db, userId)
}

/**
 * Records that a user has finished an item. They get credits and medal progress only when they finish it for the first
 * time.
 */
export function recordFinishedItem(db: Database, userId: number, kind: string, id: number | string) {
  countTodayInStreak(db, userId)
  if (hasFinishedItem(db, userId, kind, id)) return
  getOrCreateActivity(db, userId).finishedItems.add(getItemKey(kind, id))
  addMedalProgress(db, userId, 'lessons')
  addCreditEntry(db, userId, { source: 'lesson', amount: 1, title: '学完一节课' })
}

/** Returns on how many days in a row the user has studied. The number is stored as the progress of the medal `days`. */
function getStreakDays(db: Database, userId: number): number {
  const hasMissedDay = getOrCreateActivity(db, userId).lastStudyDay < getYesterday(db)
  return hasMissedDay ? 0 : (getMedalProgress(db, userId).days ?? 0)
}

function countTodayInStreak(db: Database, userId: number) {
  const activity = getOrCreateActivity(db, userId)
  const today = startOfDay(db.now())
  if (activity.lastStudyDay === today) return
  getMedalProgress(db, userId).days = getStreakDays(db, userId) + 1
  activity.lastStudyDay = today
}

export const hasFinishedItem = (db: Database, userId: number, kind: string, id: number | string) =>
  getActivities(db).get(userId)?.finishedItems.has(getItemKey(kind, id)) ?? false

/** Returns how much a user has studied, in the seed data and since then. */
export function getStudyStatistics(db: Database, userId: number) {
  const { lessons = 0 } = getMedalProgress(db, userId)
  const { seedLessonCount, seconds } = getOrCreateActivity(db, userId)
  const reportedMinutes = Math.floor(seconds / 60)
  return {
    minutes: seedLessonCount * SEED_LESSON_MINUTES + reportedMinutes,
    streakDays: getStreakDays(db, userId),
    lessons,
  }
}

export const countPeopleWhoStudiedLess = (db: Database, minutes: number) =>
  getPeople(db).filter(({ userId }) => getStudyStatistics(db, userId).minutes < minutes).length
