import type { Database } from '../../core/database'
import type { User } from '../../core/users'
import { getBuyStatus, type BuyStatus } from '../membership/ownership'

/** No course has this id, so that a single course doesn't count as the column. */
const NO_COURSE_ID = 0

/**
 * Returns why the user can study a whole column. `MEMBER` means that the user can't: in the API, every user is a
 * member. Courses of the column that the user has bought one by one don't count.
 */
export const getColumnStatus = (db: Database, user: User | undefined, columnId: number): BuyStatus =>
  getBuyStatus(db, user, { id: NO_COURSE_ID, columnId })
