import { addCreditEntry } from '../account/credits'
import { addMedalProgress, getHonors } from '../circle/honors'
import { DAY, startOfDay } from '../../core/time'
import { defineTable, type Database } from '../../core/database'

/** What the app reports about a user's studies. */
interface StudyReports {
  /** By the user's id. */
  studySeconds: Map<number, number>
  /** The finished items of each user, by the user's id. */
  finishedItems: Map<number, Set<string>>
  /** The day on which each user has last studied, by the user's id. */
  lastStudyDays: Map<number, number>
}

const getStudyReports = defineTable<StudyReports>(() => ({
  studySeconds: new Map(),
  finishedItems: new Map(),
  lastStudyDays: new Map(),
}))

/** Ids are only unique within a kind, such as `course` or `audio`. */
const getItemKey = (kind: string, id: number | string) => `${kind} ${id}`

export function addStudyTime(db: Database, userId: number, seconds: number) {
  const { studySeconds } = getStudyReports(db)
  studySeconds.set(userId, (studySeconds.get(userId) ?? 0) + seconds)
  recordStudyDay(db, userId)
}

/** Repeating an item changes nothing but the user's study days. */
export function recordFinishedItem(db: Database, userId: number, kind: string, id: number | string) {
  recordStudyDay(db, userId)
  if (hasFinishedItem(db, userId, kind, id)) return
  const { finishedItems } = getStudyReports(db)
  const ownItems = finishedItems.get(userId) ?? new Set()
  finishedItems.set(userId, ownItems.add(getItemKey(kind, id)))
  addMedalProgress(db, userId, 'lessons')
  addCreditEntry(db, userId, { source: 'lesson', amount: 1, title: '学完一节课' })
}

export const hasFinishedItem = (db: Database, userId: number, kind: string, id: number | string) =>
  getStudyReports(db).finishedItems.get(userId)?.has(getItemKey(kind, id)) ?? false

/** Lessons of the seed data took a quarter of an hour each. */
const SEED_LESSON_MINUTES = 15

/** Returns how much a user has studied, in the seed data and since then. */
export function getStudyTotals(db: Database, userId: number) {
  const { lessons = 0, days = 0 } = getHonors(db, userId).progress
  const { studySeconds, finishedItems } = getStudyReports(db)
  const seedLessonCount = lessons - (finishedItems.get(userId)?.size ?? 0)
  const reportedMinutes = Math.floor((studySeconds.get(userId) ?? 0) / 60)
  return { minutes: seedLessonCount * SEED_LESSON_MINUTES + reportedMinutes, days, lessons }
}

/** Counts the days in a row on which the user has studied. In the seed data, the last of them was yesterday. */
function recordStudyDay(db: Database, userId: number) {
  const { lastStudyDays } = getStudyReports(db)
  const today = startOfDay(db.now())
  const yesterday = today - DAY
  const lastStudyDay = lastStudyDays.get(userId) ?? yesterday
  if (lastStudyDay === today) return
  if (lastStudyDay < yesterday) getHonors(db, userId).progress.days = 0
  lastStudyDays.set(userId, today)
  addMedalProgress(db, userId, 'days')
}
