import type { Database } from '../../core/database'
import { defineTable } from '../../core/database'
import { SEED_GIFTS } from './giftSeeds'
import { columns, findColumn, PLATFORM_WRITER_ID } from '../lessons/columns'
import type { Lesson } from '../lessons/lesson'
import { users, type User } from '../../core/users'

/** What members have bought: single courses and whole columns, by member. Membership opens the platform's own columns. */
const bought = defineTable((db) => {
  const { all } = users(db)
  return {
    courses: new Map<number, Set<number>>(
      all.map(({ userId }, i) => [
        userId,
        new Set(SEED_GIFTS.filter(({ friendIndexes }) => friendIndexes.includes(i)).map(({ courseId }) => courseId)),
      ]),
    ),
    columns: new Map<number, Set<number>>(
      all.map(({ userId }, i) => [
        userId,
        new Set(columns.filter(({ buyerIndexes: buyers }) => buyers.includes(i)).map(({ id }) => id)),
      ]),
    ),
  }
})

/** A paid order, or a gift, brings a course or a column. */
export function gain(db: Database, userId: number, what: 'courses' | 'columns', id: number) {
  const shelf = bought(db)[what]
  shelf.set(userId, (shelf.get(userId) ?? new Set()).add(id))
}
export const owns = (db: Database, userId: number | undefined, what: 'courses' | 'columns', id: number | undefined) =>
  userId !== undefined && id !== undefined && Boolean(bought(db)[what].get(userId)?.has(id))

/** Why a member may study a course; `MEMBER` only gets a sample. */
export type BuyStatus = 'VIP' | 'COLUMN' | 'SINGLE' | 'MEMBER'
export function buyStatus(
  db: Database,
  user: User | undefined,
  { id, columnId }: Pick<Lesson, 'id' | 'columnId'>,
): BuyStatus {
  if (user?.isVip && findColumn(columnId)?.writerId === PLATFORM_WRITER_ID) return 'VIP'
  if (owns(db, user?.userId, 'columns', columnId)) return 'COLUMN'
  return owns(db, user?.userId, 'courses', id) ? 'SINGLE' : 'MEMBER'
}

/** The length of the files in `media/samples`. */
const SAMPLE_SECONDS = 15

/** What a member gets to hear of a lesson: of a course that they haven't bought only its beginning. */
export function soundFor(db: Database, user: User | undefined, lesson: Lesson): Pick<Lesson, 'path' | 'seconds'> {
  const { path, seconds, isFree } = lesson
  if (!path || isFree || buyStatus(db, user, lesson) !== 'MEMBER') return { path, seconds }
  return { path: path.replace('/media/', '/media/samples/'), seconds: SAMPLE_SECONDS }
}
