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
  /** The start of the latest day on which the user has studied. */
  lastStudyDay?: number
}

/** By the user's id. */
const getActivities = defineTable(() => new Map<number, StudyActivity>())

const getOrCreateActivity = (db: Database, userId: number): StudyActivity =>
  getOrCreate(getActivities(db), userId, () => ({
    // Only this file adds lessons to the medal, and it creates the activity first.
    seedLessonCount: getMedalProgress(db, userId).lessons ?? 0,
    seconds: 0,
    finishedItems: new Set(),
  }))

/** Ids are only unique within a kind, such as `course` or `audio`. */
const getItemKey = (kind: string, id: number | string) => `${kind} ${id}`

export function addStudyTime(db: Database, userId: number, seconds: number) {
  getOrCreateActivity(db, userId).seconds += seconds
  countTodayInStreak(db, userId)
}

/** The user gets credits and medal progress only when they finish an item for the first time. */
export function recordFinishedItem(db: Database, userId: number, kind: string, id: number | string) {
  countTodayInStreak(db, userId)
  if (hasFinishedItem(db, userId, kind, id)) return
  getOrCreateActivity(db, userId).finishedItems.add(getItemKey(kind, id))
  addMedalProgress(db, userId, 'lessons')
  addCreditEntry(db, userId, { source: 'lesson', amount: 1, title: '学完一节课' })
}

/**
 * Counts today as one more day in a row on which the user has studied. After a missed day, the count starts again. It is
 * stored as the progress of the medal `days`.
 */
function countTodayInStreak(db: Database, userId: number) {
  const activity = getOrCreateActivity(db, userId)
  const today = startOfDay(db.now())
  const yesterday = today - DAY
  // In the seed data, everybody has studied until yesterday.
  const lastStudyDay = activity.lastStudyDay ?? yesterday
  if (lastStudyDay === today) return
  if (lastStudyDay < yesterday) getMedalProgress(db, userId).days = 0
  activity.lastStudyDay = today
  addMedalProgress(db, userId, 'days')
}

export const hasFinishedItem = (db: Database, userId: number, kind: string, id: number | string) =>
  getActivities(db).get(userId)?.finishedItems.has(getItemKey(kind, id)) ?? false

/** The seed data has no study times, so each of its lessons counts as a quarter of an hour. */
const SEED_LESSON_MINUTES = 15

/**
 * Returns how much a user has studied, in the seed data and since then. `streakDays` is the number of days in a row on
 * which the user has studied.
 */
export function getStudyStatistics(db: Database, userId: number) {
  const { lessons = 0, days: streakDays = 0 } = getMedalProgress(db, userId)
  const { seedLessonCount, seconds } = getOrCreateActivity(db, userId)
  const reportedMinutes = Math.floor(seconds / 60)
  return { minutes: seedLessonCount * SEED_LESSON_MINUTES + reportedMinutes, streakDays, lessons }
}

export const countPeopleWhoStudiedLess = (db: Database, minutes: number) =>
  getPeople(db).filter(({ userId }) => getStudyStatistics(db, userId).minutes < minutes).length
