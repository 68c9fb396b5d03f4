/** How the endpoints send a student's enrollment profile. */

import type { ProfileFields, ZarvicProfileResponse } from '@/apis/records/programme'
import type { Database } from '../core/database'
import type { Complete } from '../core/endpoints'
import { formatChinaTime } from '../core/time'
import type { Student } from '../database/practice/activities'
import type { Period } from '../database/programme/periods'
import { getStudyRecords } from '../database/programme/studyRecords'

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

/** Returns the profile of a student. Its fields are `undefined` if the student hasn't submitted it yet. */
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
