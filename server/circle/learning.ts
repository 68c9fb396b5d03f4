import { honoursOf } from './honours'
import type { World } from '../core/world'
import { reports } from '../reports/reports.endpoints'

/** Lessons are counted with their medal, a quarter of an hour each, and go on from there. */
export function learningOf(world: World, userId: number) {
  const { lessons = 0, days = 0 } = honoursOf(world, userId).progress
  const { studied, finished } = reports(world)
  const minutes = lessons * 15 + Math.floor((studied.get(userId) ?? 0) / 60)
  return { minutes, days, lessons: lessons + (finished.get(userId)?.size ?? 0) }
}
