/**
 * The mock server's study credits (学分). Users earn credits by learning, and need a minimum for some classes. Credits
 * have nothing to do with health beans (健康豆), which are a kind of money.
 */

import { defineCollector, defineTable, type Database } from '../../core/database'
import { sumBy } from '../../core/lists'
import { DAY } from '../../core/time'
import { getSeedUser, type SeedUserKey } from '../../core/users'

interface CreditEntry {
  source: 'lesson' | 'homework' | 'event' | 'ticket'
  /** Below 0 if the user has spent the credits. */
  amount: number
  title: string
  createdAt: number
}

/** How many credits users of the seed data have earned at an event. */
const EVENT_CREDITS: Array<[user: SeedUserKey, amount: number]> = [
  ['main', 42],
  ['teamLeader', 41],
  ['customer', 5],
  ['learner', 12],
  ['salesperson', 27],
  ['teacher', 96],
  ['videoSharer', 18],
]

/** The user `main` has also finished this many lessons, one a day. */
const MAIN_USER_LESSON_COUNT = 36

/** The stored entries by user id. At first, these are the seed data. */
const getStoredEntries = defineTable(createSeedEntries)

/**
 * Other modules of the server register functions here that compute credits from their own data. For example, the circle
 * returns credits for each homework post. These credits aren't stored, so they disappear when the user deletes the
 * post.
 */
export const derivedCreditEntries = defineCollector<CreditEntry>()

export function addCreditEntry(db: Database, userId: number, entry: Omit<CreditEntry, 'createdAt'>) {
  const previousEntries = getStoredEntries(db).get(userId) ?? []
  // Entries with the same time stay in this order when they are sorted, so the latest comes first.
  getStoredEntries(db).set(userId, [{ ...entry, createdAt: db.now() }, ...previousEntries])
}

/** Returns the entries of a user, the latest first. */
export function getCreditEntries(db: Database, userId: number): CreditEntry[] {
  const entries = [...(getStoredEntries(db).get(userId) ?? []), ...derivedCreditEntries.collect(db, userId)]
  return entries.sort((a, b) => b.createdAt - a.createdAt)
}

export const getCreditBalance = (db: Database, userId: number) =>
  sumBy(getCreditEntries(db, userId), ({ amount }) => amount)

function createSeedEntries(db: Database) {
  const getTimeDaysAgo = (days: number) => db.now() - days * DAY
  const entries = new Map<number, CreditEntry[]>()
  for (const [user, amount] of EVENT_CREDITS) {
    const eventEntry: CreditEntry = {
      source: 'event',
      amount,
      title: '家庭健康学习月',
      createdAt: getTimeDaysAgo(60),
    }
    entries.set(getSeedUser(db, user).userId, [eventEntry])
  }

  const mainUserEntries = entries.get(getSeedUser(db, 'main').userId)!
  mainUserEntries.push({
    source: 'ticket',
    amount: -10,
    title: '亲子沟通实战班复训门票',
    createdAt: getTimeDaysAgo(40),
  })
  for (let daysAgo = 1; daysAgo <= MAIN_USER_LESSON_COUNT; daysAgo++) {
    mainUserEntries.push({ source: 'lesson', amount: 1, title: '学完一节课', createdAt: getTimeDaysAgo(daysAgo) })
  }
  return entries
}
