import { bookCredits } from '../account/credits'
import { addMedalProgress, getHonors } from '../circle/honors'
import { DAY, startOfDay } from '../../core/time'
import { defineTable, type Database } from '../../core/database'

interface Reports {
  /** Seconds of study, by member. */
  studied: Map<number, number>
  /** Items that a member has finished, as `video 12`. */
  finished: Map<number, Set<string>>
  /** How often a camp was shared. */
  campShares: Map<string, number>
}

export const reports = defineTable<Reports>(() => ({
  studied: new Map(),
  finished: new Map(),
  campShares: new Map(),
}))

/** The last day on which each member studied. The seeds' runs of days reach up to yesterday. */
const lastDays = defineTable(() => new Map<number, number>())

export function studyToday(db: Database, userId: number) {
  const today = startOfDay(db.now())
  const last = lastDays(db).get(userId) ?? today - DAY
  if (last === today) return
  if (last < today - DAY) getHonors(db, userId).progress.days = 0
  lastDays(db).set(userId, today)
  addMedalProgress(db, userId, 'days')
}

/** A lesson of any kind counts once: for the member's figures, their medal and their credits. */
export function finishLesson(db: Database, userId: number, lesson: string) {
  const { finished } = reports(db)
  const own = finished.get(userId) ?? new Set()
  studyToday(db, userId)
  if (own.has(lesson)) return
  finished.set(userId, own.add(lesson))
  addMedalProgress(db, userId, 'lessons')
  bookCredits(db, userId, { source: 'lesson', amount: 1, title: '学完一节课' })
}
