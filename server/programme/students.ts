import type { Database } from '../core/database'
import { findClass, type Student } from '../database/practice/activities'
import { ROLE_NAMES } from '../database/practice/roles'

/** Returns the picture of a student, and the role and place in the class, as endpoints send them. */
export const toStudentFields = (db: Database, student: Student) => ({
  avatarUrl: student.avatar,
  roleName: ROLE_NAMES[student.roleId],
  className: findClass(db, student)?.name,
  // Groups have no names. The app shows their number.
  groupName: student.groupNo,
})
