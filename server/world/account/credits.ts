import { seeded } from '../../core/members'
import { sumOf } from '../../core/rows'
import { DAY } from '../../core/time'
import { feed, slice, type World } from '../../core/world'

/** Study credits: earned by learning, and asked for by some classes. They have nothing to do with beans. */

export const CREDIT_SOURCES = {
  lesson: '学习课程',
  homework: '提交作业',
  event: '参加活动',
  ticket: '门票报名',
} as const

interface CreditEntry {
  source: keyof typeof CREDIT_SOURCES
  /** Below 0 for what was spent. */
  amount: number
  title: string
  time: number
}

/** What earlier events have brought, by the members' places. */
const FROM_EVENTS = [42, 41, 5, 12, 9, 27, 3, 96, 18]
const FIRST_MEMBERS_LESSONS = 36

const ledger = slice((world) => {
  const ago = (days: number) => Math.round(world.now() - days * DAY)
  const lessons = Array.from({ length: FIRST_MEMBERS_LESSONS }, (_, i): CreditEntry => ({
    source: 'lesson',
    amount: 1,
    title: '学完一节课',
    time: ago((i + 1) * 0.9),
  }))
  const ticket: CreditEntry = { source: 'ticket', amount: -10, title: '亲子沟通实战班复训门票', time: ago(40) }
  return new Map(
    FROM_EVENTS.map((amount, place): [number, CreditEntry[]] => [
      seeded(world, place).userId,
      [...(place ? [] : [...lessons, ticket]), { source: 'event', amount, title: '家庭健康学习月', time: ago(60) }],
    ]),
  )
})

/** Entries that follow from a subject's own rows, and come and go with them. */
export const moreCredits = feed<CreditEntry>()

export function bookCredits(world: World, userId: number, entry: Omit<CreditEntry, 'time'>) {
  const booked = ledger(world)
  booked.set(userId, [{ ...entry, time: world.now() }, ...(booked.get(userId) ?? [])])
}

/** The newest first. */
export const creditEntriesOf = (world: World, userId: number) =>
  [...(ledger(world).get(userId) ?? []), ...moreCredits.of(world, userId)].sort((a, b) => b.time - a.time)

export const creditsOf = (world: World, userId: number) => sumOf(creditEntriesOf(world, userId), ({ amount }) => amount)
