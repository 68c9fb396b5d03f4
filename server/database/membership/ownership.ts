/**
 * Which courses and columns users own, and what they can study because of that. A column consists of courses, which are
 * lessons of the kind `course`. Users can buy a column, some of its courses, or the membership (会员). The membership
 * includes all columns of the platform, but not those of teachers. `User.isVip` says who has bought it.
 */

import { defineTable, type Database } from '../../core/database'
import { getOrCreate } from '../../core/lists'
import { getUsers, type User } from '../../core/users'
import { columns, findColumn, PLATFORM_WRITER_ID } from '../lessons/columns'
import type { Lesson } from '../lessons/lesson'
import { SEED_GIFTS } from './giftSeeds'

interface Ownership {
  courseIds: Set<number>
  columnIds: Set<number>
}

/** What users have bought or received as a gift, by user id. */
const getOwnerships = defineTable((db) => {
  // The seed data refers to users by their position in the list of all users.
  const entries = getUsers(db).map(({ userId }, userIndex): [number, Ownership] => {
    const receivedGifts = SEED_GIFTS.filter(({ friendIndexes }) => friendIndexes.includes(userIndex))
    const boughtColumns = columns.filter(({ buyerIndexes }) => buyerIndexes.includes(userIndex))
    return [
      userId,
      {
        courseIds: new Set(receivedGifts.map(({ courseId }) => courseId)),
        columnIds: new Set(boughtColumns.map(({ id }) => id)),
      },
    ]
  })
  return new Map(entries)
})

const getOwnership = (db: Database, userId: number): Ownership =>
  getOrCreate(getOwnerships(db), userId, () => ({ courseIds: new Set(), columnIds: new Set() }))

export function grantCourse(db: Database, userId: number, courseId: number) {
  getOwnership(db, userId).courseIds.add(courseId)
}
export function grantColumn(db: Database, userId: number, columnId: number) {
  getOwnership(db, userId).columnIds.add(columnId)
}

// Guests have no user id, and own nothing.

export const ownsCourse = (db: Database, userId: number | undefined, courseId: number) =>
  userId !== undefined && getOwnership(db, userId).courseIds.has(courseId)
export const ownsColumn = (db: Database, userId: number | undefined, columnId: number) =>
  userId !== undefined && getOwnership(db, userId).columnIds.has(columnId)

/** Why a user can study a course. The names are the API's. */
export type BuyStatus =
  /** The user has bought the membership, which includes the course. */
  | 'VIP'
  /** The user owns the column of the course. */
  | 'COLUMN'
  /** The user owns the course itself. */
  | 'SINGLE'
  /** The user can't study the course. The API calls every registered user a member. */
  | 'MEMBER'

type CourseRef = Pick<Lesson, 'id' | 'columnId'>

/** Ignores that some courses are free. `canStudy` takes that into account. */
export function getBuyStatus(db: Database, user: User | undefined, { id, columnId }: CourseRef): BuyStatus {
  const isPlatformColumn = findColumn(columnId)?.writerId === PLATFORM_WRITER_ID
  if (user?.isVip && isPlatformColumn) return 'VIP'
  if (columnId !== undefined && ownsColumn(db, user?.userId, columnId)) return 'COLUMN'
  if (ownsCourse(db, user?.userId, id)) return 'SINGLE'
  return 'MEMBER'
}

export const canStudy = (db: Database, user: User | undefined, course: CourseRef & Pick<Lesson, 'isFree'>): boolean =>
  Boolean(course.isFree) || getBuyStatus(db, user, course) !== 'MEMBER'

/** The duration of the files in `media/samples`. */
const SAMPLE_SECONDS = 15

/**
 * Returns the recording of a lesson that the user can play. If the user can't study the lesson, this is a short sample.
 */
export function getPlayableRecording(
  db: Database,
  user: User | undefined,
  lesson: Lesson,
): Pick<Lesson, 'audioPath' | 'audioSeconds'> {
  const { audioPath, audioSeconds } = lesson
  if (!audioPath || canStudy(db, user, lesson)) return { audioPath, audioSeconds }
  return { audioPath: audioPath.replace('/media/', '/media/samples/'), audioSeconds: SAMPLE_SECONDS }
}
