import { VERDICT } from '../../../src/apis/records/lessons'
import { members } from '../../core/members'
import { keptIn } from '../../core/rows'
import { slice, type World } from '../../core/world'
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
const everybody = slice((world) => {
  const [first, second, third] = members(world).all
  return new Map<number, Progress>([
    [first.userId, progress([7001])],
    [second.userId, progress([7001, 7002, 7003], [7002], [[12, new Set([third.userId])]])],
  ])
})

/** A guest stands at the beginning, and nothing of theirs is kept. */
export function progressOf(world: World, userId?: number): Progress {
  if (userId === undefined) return progress()
  return keptIn(everybody(world), userId, progress)
}

export const friendsFor = ({ friends }: Progress, { id }: Stage) => [...(friends.get(id) ?? [])]

export function help(world: World, sharerId: number, friendId: number, stage: Stage) {
  if (sharerId === friendId || !members(world).all.some(({ userId }) => userId === sharerId)) return
  const his = progressOf(world, sharerId)
  const helpers = friendsFor(his, stage)
  if (helpers.length < stage.friends) his.friends.set(stage.id, new Set([...helpers, friendId]))
}

export function verdictOn(mine: Progress, lesson: CampLesson) {
  const row = lessonsOf(campOf(lesson.trainingId)!)
  const before = row[row.indexOf(lesson) - 1]
  if (!before) return VERDICT.OPEN
  if (!mine.finished.has(before.id)) return VERDICT.IN_ORDER
  if (friendsFor(mine, lesson.stage).length < lesson.stage.friends) return VERDICT.INVITE
  return lesson.quiz && !mine.passed.has(lesson.id) ? VERDICT.QUIZ : VERDICT.OPEN
}
export const isOpen = (mine: Progress, lesson: CampLesson) => verdictOn(mine, lesson) === VERDICT.OPEN

export const learnersOf = (world: World, { id, reads }: CampLesson) =>
  reads + [...everybody(world).values()].filter(({ begun }) => begun.has(id)).length
