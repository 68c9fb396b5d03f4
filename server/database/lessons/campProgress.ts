import { UNLOCK_VERDICT } from '../../../src/apis/records/lessons'
import { users } from '../../core/users'
import { getOrCreate } from '../../core/lists'
import { defineTable, type Database } from '../../core/database'
import { campOf, lessonsOf, type CampLesson, type Stage } from './camps'

/** How far each member has come in the camps. */

interface Progress {
  /** Lessons, by id. */
  begun: Set<number>
  finished: Set<number>
  passed: Set<number>
  /** The friends who opened the member's invitation, by stage. */
  friends: Map<number, Set<number>>
}
const progress = (finished: number[] = [], passed: number[] = [], friends: Array<[number, Set<number>]> = []) => ({
  begun: new Set(finished),
  finished: new Set(finished),
  passed: new Set(passed),
  friends: new Map(friends),
})

/** The first member stands before a quiz; the second needs one more friend. */
const everybody = defineTable((db) => {
  const [first, second, third] = users(db).all
  return new Map<number, Progress>([
    [first.userId, progress([7001])],
    [second.userId, progress([7001, 7002, 7003], [7002], [[12, new Set([third.userId])]])],
  ])
})

/** A guest stands at the beginning, and nothing of theirs is kept. */
export function progressOf(db: Database, userId?: number): Progress {
  if (userId === undefined) return progress()
  return getOrCreate(everybody(db), userId, progress)
}

export const friendsFor = ({ friends }: Progress, { id }: Stage) => [...(friends.get(id) ?? [])]

export function help(db: Database, sharerId: number, friendId: number, stage: Stage) {
  if (sharerId === friendId || !users(db).all.some(({ userId }) => userId === sharerId)) return
  const his = progressOf(db, sharerId)
  const helpers = friendsFor(his, stage)
  if (helpers.length < stage.friends) his.friends.set(stage.id, new Set([...helpers, friendId]))
}

export function verdictOn(mine: Progress, lesson: CampLesson) {
  const row = lessonsOf(campOf(lesson.trainingId)!)
  const before = row[row.indexOf(lesson) - 1]
  if (!before) return UNLOCK_VERDICT.OPEN
  if (!mine.finished.has(before.id)) return UNLOCK_VERDICT.IN_ORDER
  if (friendsFor(mine, lesson.stage).length < lesson.stage.friends) return UNLOCK_VERDICT.INVITE
  return lesson.quiz && !mine.passed.has(lesson.id) ? UNLOCK_VERDICT.QUIZ : UNLOCK_VERDICT.OPEN
}
export const isOpen = (mine: Progress, lesson: CampLesson) => verdictOn(mine, lesson) === UNLOCK_VERDICT.OPEN

export const learnersOf = (db: Database, { id, reads }: CampLesson) =>
  reads + [...everybody(db).values()].filter(({ begun }) => begun.has(id)).length
