import { getHonors } from '../circle/honors'
import type { Database } from '../../core/database'
import { reports } from './reports'

/** Lessons and days are counted with their medals. The seeds' lessons took a quarter of an hour each. */
export function learningOf(db: Database, userId: number) {
  const { lessons = 0, days = 0 } = getHonors(db, userId).progress
  const { studied, finished } = reports(db)
  const before = lessons - (finished.get(userId)?.size ?? 0)
  const minutes = before * 15 + Math.floor((studied.get(userId) ?? 0) / 60)
  return { minutes, days, lessons }
}
