import { bookCredits } from '../account/credits'
import { advanceMedal, honoursOf } from '../circle/honours'
import { DAY, midnightBefore } from '../../core/time'
import { slice, type World } from '../../core/world'

interface Reports {
  /** Seconds of study, by member. */
  studied: Map<number, number>
  /** Items that a member has finished, as `video 12`. */
  finished: Map<number, Set<string>>
  /** How often a camp was shared. */
  campShares: Map<string, number>
}

export const reports = slice<Reports>(() => ({
  studied: new Map(),
  finished: new Map(),
  campShares: new Map(),
}))

/** The last day on which each member studied. The seeds' runs of days reach up to yesterday. */
const lastDays = slice(() => new Map<number, number>())

export function studyToday(world: World, userId: number) {
  const today = midnightBefore(world.now())
  const last = lastDays(world).get(userId) ?? today - DAY
  if (last === today) return
  if (last < today - DAY) honoursOf(world, userId).progress.days = 0
  lastDays(world).set(userId, today)
  advanceMedal(world, userId, 'days')
}

/** A lesson of any kind counts once: for the member's figures, their medal and their credits. */
export function finishLesson(world: World, userId: number, lesson: string) {
  const { finished } = reports(world)
  const own = finished.get(userId) ?? new Set()
  studyToday(world, userId)
  if (own.has(lesson)) return
  finished.set(userId, own.add(lesson))
  advanceMedal(world, userId, 'lessons')
  bookCredits(world, userId, { source: 'lesson', amount: 1, title: '学完一节课' })
}
