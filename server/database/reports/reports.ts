/** What users have studied since the mock server was started, according to the app's reports. */

import { addCreditEntry } from '../account/credits'
import { addMedalProgress, getHonors } from '../circle/honors'
import { DAY, startOfDay } from '../../core/time'
import { defineTable, type Database } from '../../core/database'

interface StudyActivity {
  seconds: number
  /** The keys of the lessons, articles and videos that the user has finished. `getItemKey` returns them. */
  finishedItems: Set<string>
  /** The start of the latest day on which the user has studied. */
  lastStudyDay?: number
}

/** By the user's id. */
const getActivities = defineTable(() => new Map<number, StudyActivity>())

function getOrCreateActivity(db: Database, userId: number): StudyActivity {
  const activity = getActivities(db).get(userId) ?? { seconds: 0, finishedItems: new Set() }
  getActivities(db).set(userId, activity)
  return activity
}

/** Ids are only unique within a kind, such as `course` or `audio`. */
const getItemKey = (kind: string, id: number | string) => `${kind} ${id}`

export function addStudyTime(db: Database, userId: number, seconds: number) {
  getOrCreateActivity(db, userId).seconds += seconds
  updateStreak(db, userId)
}

/** The user gets credits and medal progress only when they finish an item for the first time. */
export function recordFinishedItem(db: Database, userId: number, kind: string, id: number | string) {
  updateStreak(db, userId)
  if (hasFinishedItem(db, userId, kind, id)) return
  getOrCreateActivity(db, userId).finishedItems.add(getItemKey(kind, id))
  addMedalProgress(db, userId, 'lessons')
  addCreditEntry(db, userId, { source: 'lesson', amount: 1, title: '学完一节课' })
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
  const { lessons = 0, days: streakDays = 0 } = getHonors(db, userId).progress
  const activity = getActivities(db).get(userId)
  // The medal counts the lessons of the seed data, and the items that the user has finished since then.
  const seedLessonCount = lessons - (activity?.finishedItems.size ?? 0)
  const reportedMinutes = Math.floor((activity?.seconds ?? 0) / 60)
  return { minutes: seedLessonCount * SEED_LESSON_MINUTES + reportedMinutes, streakDays, lessons }
}

/** Counts today as one more day in a row on which the user has studied. After a missed day, the count starts again. */
function updateStreak(db: Database, userId: number) {
  const activity = getOrCreateActivity(db, userId)
  const today = startOfDay(db.now())
  const yesterday = today - DAY
  // In the seed data, everybody has studied until yesterday.
  const lastStudyDay = activity.lastStudyDay ?? yesterday
  if (lastStudyDay === today) return
  if (lastStudyDay < yesterday) getHonors(db, userId).progress.days = 0
  activity.lastStudyDay = today
  addMedalProgress(db, userId, 'days')
}
