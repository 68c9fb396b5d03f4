import { honoursOf } from '../circle/honours'
import type { World } from '../../core/world'
import { reports } from './reports'

/** Lessons and days are counted with their medals. The seeds' lessons took a quarter of an hour each. */
export function learningOf(world: World, userId: number) {
  const { lessons = 0, days = 0 } = honoursOf(world, userId).progress
  const { studied, finished } = reports(world)
  const before = lessons - (finished.get(userId)?.size ?? 0)
  const minutes = before * 15 + Math.floor((studied.get(userId) ?? 0) / 60)
  return { minutes, days, lessons }
}
