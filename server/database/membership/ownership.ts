import { defineTable, type Database } from '../../core/database'
import { getOrCreate } from '../../core/lists'
import { getUsers, type User } from '../../core/users'
import { columns, findColumn, PLATFORM_WRITER_ID } from '../lessons/columns'
import type { Lesson } from '../lessons/lesson'
import { SEED_GIFTS } from './giftSeeds'

/**
 * Which courses and columns users own, and what they can study because of that. A column consists of courses. Users can
 * buy a column, some of its courses, or the membership (会员), which includes all columns of the platform, but not those
 * of teachers.
 */

interface Ownership {
  courseIds: Set<number>
  columnIds: Set<number>
}

/** What users have bought or received as a gift, by user id. */
const getOwnerships = defineTable((db) => {
  const entries = getUsers(db).all.map(({ userId }, userIndex): [number, Ownership] => {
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

export function addCourse(db: Database, userId: number, courseId: number) {
  getOwnership(db, userId).courseIds.add(courseId)
}
export function addColumn(db: Database, userId: number, columnId: number) {
  getOwnership(db, userId).columnIds.add(columnId)
}

// Guests have no user id, and own nothing.
export const ownsCourse = (db: Database, userId: number | undefined, courseId: number) =>
  userId !== undefined && getOwnership(db, userId).courseIds.has(courseId)
export const ownsColumn = (db: Database, userId: number | undefined, columnId: number) =>
  userId !== undefined && getOwnership(db, userId).columnIds.has(columnId)

/**
 * Why a user can study a course: as a member (`VIP`), because the user has bought its column (`COLUMN`), or because the
 * user has bought the course itself (`SINGLE`). `MEMBER` means that the user can't study it. The names are those of the
 * API, where every user is a member.
 */
export type BuyStatus = 'VIP' | 'COLUMN' | 'SINGLE' | 'MEMBER'

type CourseIds = Pick<Lesson, 'id' | 'columnId'>

export function getBuyStatus(db: Database, user: User | undefined, { id, columnId }: CourseIds): BuyStatus {
  const isPlatformColumn = findColumn(columnId)?.writerId === PLATFORM_WRITER_ID
  if (user?.isVip && isPlatformColumn) return 'VIP'
  if (columnId !== undefined && ownsColumn(db, user?.userId, columnId)) return 'COLUMN'
  return ownsCourse(db, user?.userId, id) ? 'SINGLE' : 'MEMBER'
}

export const canStudy = (db: Database, user: User | undefined, course: CourseIds & Pick<Lesson, 'isFree'>): boolean =>
  Boolean(course.isFree) || getBuyStatus(db, user, course) !== 'MEMBER'

/** The length of the files in `media/samples`. */
const SAMPLE_SECONDS = 15

/**
 * Returns the recording of a lesson that the user can play. If the user can't study the lesson, this is a short sample.
 */
export function getPlayableRecording(
  db: Database,
  user: User | undefined,
  lesson: Lesson,
): Pick<Lesson, 'path' | 'seconds'> {
  const { path, seconds } = lesson
  if (!path || canStudy(db, user, lesson)) return { path, seconds }
  return { path: path.replace('/media/', '/media/samples/'), seconds: SAMPLE_SECONDS }
}
