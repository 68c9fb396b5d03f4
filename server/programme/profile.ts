/** How the endpoints describe a student: the place in the class, and the profile that the student has submitted. */

import type { ProfileFields, ZarvicProfileResponse } from '@/apis/records/programme'
import type { Database } from '../core/database'
import type { Complete } from '../core/endpoints'
import { formatChinaTime } from '../core/time'
import { findClass, type Student } from '../database/practice/activities'
import { ROLE_NAMES } from '../database/practice/roles'
import type { Period } from '../database/programme/periods'
import { getStudyRecords } from '../database/programme/studyRecords'

/** Returns the student's picture, role, class and group. */
export const describeStudent = (db: Database, student: Student) => ({
  avatarUrl: student.avatar,
  roleName: ROLE_NAMES[student.roleId],
  className: findClass(db, student)?.name,
  // Groups have no names. The app shows their number.
  groupName: student.groupNo,
})

const EMPTY_PROFILE: Complete<ProfileFields> = {
  name: undefined,
  teacher: undefined,
  occupation: undefined,
  age: undefined,
  family: undefined,
  firstSession: undefined,
  repeatCount: undefined,
  problem: undefined,
  expectation: undefined,
  childName: undefined,
  childAge: undefined,
  childGrade: undefined,
}

/** The fields of the profile are `undefined` if the student hasn't submitted it yet. */
export function toProfileResponse(
  db: Database,
  { activity }: Period,
  student: Student,
): Complete<ZarvicProfileResponse> {
  const profile = getStudyRecords(db).profilesByStudentId.get(student.id)
  return {
    ...EMPTY_PROFILE,
    ...profile?.fields,
    activityId: activity.id,
    studentId: student.id,
    periodName: activity.name,
    submitted: profile !== undefined,
    updatedAt: profile && formatChinaTime(profile.submittedAt),
  }
}
