/**
 * Students of a practical class (实战班) can use all forms, check friends, and suggest explanations of symptoms. The users
 * with the role `selfCheckViewer` count as students.
 */

import type { Database } from '../core/database'
import type { Call } from '../core/endpoints'
import { hasRole, requireRole } from '../database/account/roles'

export const isStudent = (db: Database, userId: number | undefined) => hasRole(db, userId, 'selfCheckViewer')

/** Returns the current user. Rejects the request if the user isn't a student. */
export const requireStudent = (call: Call) => requireRole(call, 'selfCheckViewer', '本功能仅对实战班学员开放')
