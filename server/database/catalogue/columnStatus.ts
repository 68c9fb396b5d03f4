import type { Database } from '../../core/database'
import type { User } from '../../core/users'
import { getBuyStatus, type BuyStatus } from '../membership/ownership'

/** The API's word for a user who can't study a column or course. In the API, every user is a member. */
export const NOT_AVAILABLE = 'MEMBER' satisfies BuyStatus

/** No course has this id, so that a single course doesn't count as the column. */
const NO_COURSE_ID = 0

/**
 * Returns why the user can study a whole column, or `NOT_AVAILABLE`. Courses of the column that the user has bought one
 * by one don't count.
 */
export const getColumnStatus = (db: Database, user: User | undefined, columnId: number): BuyStatus =>
  getBuyStatus(db, user, { id: NO_COURSE_ID, columnId })

export const canStudyColumn = (db: Database, user: User | undefined, columnId: number) =>
  getColumnStatus(db, user, columnId) !== NOT_AVAILABLE
