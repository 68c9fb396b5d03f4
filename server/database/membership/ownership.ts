/**
 * Which courses and columns users own, and what they can study because of that. A column consists of courses, which are
 * lessons of the kind `course`. Users can buy a column, some of its courses, or the membership (会员). The membership
 * includes all columns of the platform, but not those of teachers. `User.isVip` says who has it.
 */

import { defineTable, type Database } from '../../core/database'
import { getOrCreate } from '../../core/lists'
import { findUser, getUsers, type User } from '../../core/users'
import { columns, findColumn, PLATFORM_WRITER_ID, type Column } from '../lessons/columns'
import type { Lesson } from '../lessons/lesson'
import { onOrderPaid } from '../payment/orders'
import { SEED_GIFTS } from './giftSeeds'

interface Ownership {
  courseIds: Set<number>
  columnIds: Set<number>
}

/** What users have bought or received as a gift, by user id. */
const getOwnerships = defineTable(
  (db) => new Map(getUsers(db).map(({ userId }, userIndex) => [userId, createSeedOwnership(userIndex)])),
)

/**
 * Returns what a user owns from the start. The seed data refers to users by their position in the list of all users.
 */
function createSeedOwnership(userIndex: number): Ownership {
  const receivedGifts = SEED_GIFTS.filter(({ friendIndexes }) => friendIndexes.includes(userIndex))
  const boughtColumns = columns.filter(({ buyerIndexes }) => buyerIndexes.includes(userIndex))
  return {
    courseIds: new Set(receivedGifts.map(({ courseId }) => courseId)),
    columnIds: new Set(boughtColumns.map(({ id }) => id)),
  }
}

const getOwnership = (db: Database, userId: number): Ownership =>
  getOrCreate(getOwnerships(db), userId, () => ({ courseIds: new Set(), columnIds: new Set() }))

export function grantCourse(db: Database, userId: number, courseId: number) {
  getOwnership(db, userId).courseIds.add(courseId)
}
export function grantColumn(db: Database, userId: number, columnId: number) {
  getOwnership(db, userId).columnIds.add(columnId)
}

// What users get for their money. `team/access.ts` does the same for team columns.
onOrderPaid('course', ({ db, order: { userId, productId: courseId } }) => grantCourse(db, userId, courseId))
onOrderPaid('column', ({ db, order: { userId, productId: columnId } }) => grantColumn(db, userId, columnId))
onOrderPaid('vip', ({ db, order: { userId } }) => {
  findUser(db, userId)!.isVip = true
})

// Guests have no user id, and own nothing.

export const ownsCourse = (db: Database, userId: number | undefined, courseId: number) =>
  userId !== undefined && getOwnership(db, userId).courseIds.has(courseId)
export const ownsColumn = (db: Database, userId: number | undefined, columnId: number) =>
  userId !== undefined && getOwnership(db, userId).columnIds.has(columnId)

export const isIncludedInMembership = (column: Column | undefined) => column?.writerId === PLATFORM_WRITER_ID

/** Whether a user can study a course, and why. The names are the API's. */
export type BuyStatus =
  /** The user has the membership, which includes the course. */
  | 'VIP'
  /** The user owns the column of the course. */
  | 'COLUMN'
  /** The user owns the course itself. */
  | 'SINGLE'
  /** The user can't study the course. Despite its name, this status has nothing to do with the membership. */
  | 'MEMBER'

type CourseRef = Pick<Lesson, 'id' | 'columnId'>

/**
 * Returns why a user can study a course, or `MEMBER`. This ignores that some courses are free, which `canStudy` takes
 * into account.
 */
export function getBuyStatus(db: Database, user: User | undefined, { id, columnId }: CourseRef): BuyStatus {
  if (user?.isVip && isIncludedInMembership(findColumn(columnId))) return 'VIP'
  if (columnId !== undefined && ownsColumn(db, user?.userId, columnId)) return 'COLUMN'
  if (ownsCourse(db, user?.userId, id)) return 'SINGLE'
  return 'MEMBER'
}

/** Whether a user can study a course. This also works for lessons of other kinds, which are always free. */
export const canStudy = (db: Database, user: User | undefined, course: CourseRef & Pick<Lesson, 'isFree'>): boolean =>
  Boolean(course.isFree) || getBuyStatus(db, user, course) !== 'MEMBER'
