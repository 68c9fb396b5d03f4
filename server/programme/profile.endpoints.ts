/** The enrollment profile, in which students introduce themselves. They can submit it once in each period. */

import type { ProfileKey } from '@/apis/records/programme'
import { defineEndpoints, type Call } from '../core/endpoints'
import { completeItem } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { rejectWithZarvicCode, requireStudent } from './access'
import { toProfileResponse } from './profile'

const REQUIRED_FIELDS: ProfileKey[] = [
  'name',
  'teacher',
  'occupation',
  'age',
  'family',
  'firstSession',
  'repeatCount',
  'problem',
  'expectation',
]
const OPTIONAL_FIELDS: ProfileKey[] = ['childName', 'childAge', 'childGrade']
const NUMERIC_FIELDS: ProfileKey[] = ['age', 'repeatCount', 'childAge']

export default defineEndpoints({
  getZarvicProfile: (call) => {
    const { period, student } = requireStudent(call)
    return toProfileResponse(call.db, period, student)
  },

  saveZarvicProfile: (call) => {
    const { period, student } = requireStudent(call)
    const study = getStudyRecords(call.db)
    if (study.profilesByStudentId.has(student.id)) return rejectWithZarvicCode('ZV_PROFILE_SUBMITTED')
    const fields = parseProfile(call)
    const submittedAt = call.db.now()
    study.profilesByStudentId.set(student.id, { fields, submittedAt })

    // The profile is also a content item of the first day. Submitting the profile completes this item.
    const profileItem = period.contentItems.find(({ type }) => type === 'INTAKE_QUESTIONNAIRE')
    if (profileItem) completeItem(study, { student, contentItem: profileItem }, submittedAt)
    return toProfileResponse(call.db, period, student)
  },
})

type SubmittedProfile = Partial<Record<ProfileKey, string | number>>

/**
 * Reads the profile from the fields of the call, and leaves out the empty ones. Rejects the call if a required field is
 * empty, or if a numeric field isn't a whole number.
 */
function parseProfile({ fields }: Call): SubmittedProfile {
  const profile: SubmittedProfile = {}
  for (const key of [...REQUIRED_FIELDS, ...OPTIONAL_FIELDS]) {
    const text = fields[key]?.trim()
    if (text) profile[key] = NUMERIC_FIELDS.includes(key) ? parseWholeNumber(text) : text
  }
  const isComplete = REQUIRED_FIELDS.every((key) => profile[key] !== undefined)
  if (!isComplete) return rejectWithZarvicCode('ZV_PROFILE_INVALID')
  return profile
}

function parseWholeNumber(text: string): number {
  const isWholeNumber = /^\d+$/.test(text)
  if (!isWholeNumber) return rejectWithZarvicCode('ZV_PROFILE_INVALID')
  return Number(text)
}
