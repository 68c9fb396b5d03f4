import { getSeedUser } from '../../core/users'
import { sumBy } from '../../core/lists'
import { DAY } from '../../core/time'
import { defineCollector, defineTable, type Database } from '../../core/database'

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

const ledger = defineTable((db) => {
  const ago = (days: number) => Math.round(db.now() - days * DAY)
  const lessons = Array.from({ length: FIRST_MEMBERS_LESSONS }, (_, i): CreditEntry => ({
    source: 'lesson',
    amount: 1,
    title: '学完一节课',
    time: ago((i + 1) * 0.9),
  }))
  const ticket: CreditEntry = { source: 'ticket', amount: -10, title: '亲子沟通实战班复训门票', time: ago(40) }
  return new Map(
    FROM_EVENTS.map((amount, place): [number, CreditEntry[]] => [
      getSeedUser(db, place).userId,
      [...(place ? [] : [...lessons, ticket]), { source: 'event', amount, title: '家庭健康学习月', time: ago(60) }],
    ]),
  )
})

/** Entries that follow from a subject's own rows, and come and go with them. */
export const moreCredits = defineCollector<CreditEntry>()

export function bookCredits(db: Database, userId: number, entry: Omit<CreditEntry, 'time'>) {
  const booked = ledger(db)
  booked.set(userId, [{ ...entry, time: db.now() }, ...(booked.get(userId) ?? [])])
}

/** The newest first. */
export const creditEntriesOf = (db: Database, userId: number) =>
  [...(ledger(db).get(userId) ?? []), ...moreCredits.collect(db, userId)].sort((a, b) => b.time - a.time)

export const creditsOf = (db: Database, userId: number) => sumBy(creditEntriesOf(db, userId), ({ amount }) => amount)
