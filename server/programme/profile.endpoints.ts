/**
 * The endpoints for the enrollment profile, in which students introduce themselves. They can submit it once in each
 * period.
 */

import type { ProfileKey } from '@/apis/records/programme'
import { defineEndpoints, type Call } from '../core/endpoints'
import { completeItem } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { rejectWithZarvicCode, requireEnrollment } from './access'
import { toProfileResponse } from './profile'

const PROFILE_FIELDS: Record<ProfileKey, { isRequired: boolean; isNumeric?: boolean }> = {
  name: { isRequired: true },
  teacher: { isRequired: true },
  occupation: { isRequired: true },
  age: { isRequired: true, isNumeric: true },
  family: { isRequired: true },
  firstSession: { isRequired: true },
  repeatCount: { isRequired: true, isNumeric: true },
  problem: { isRequired: true },
  expectation: { isRequired: true },
  childName: { isRequired: false },
  childAge: { isRequired: false, isNumeric: true },
  childGrade: { isRequired: false },
}
const PROFILE_KEYS = Object.keys(PROFILE_FIELDS) as ProfileKey[]

export default defineEndpoints({
  getZarvicProfile: (call) => {
    const { period, student } = requireEnrollment(call)
    return toProfileResponse(call.db, period, student)
  },

  saveZarvicProfile: (call) => {
    const { period, student } = requireEnrollment(call)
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
  for (const key of PROFILE_KEYS) {
    const { isRequired, isNumeric } = PROFILE_FIELDS[key]
    const text = fields[key]?.trim()
    if (text) profile[key] = isNumeric ? parseWholeNumber(text) : text
    else if (isRequired) return rejectWithZarvicCode('ZV_PROFILE_INVALID')
  }
  return profile
}

function parseWholeNumber(text: string): number {
  const isWholeNumber = /^\d+$/.test(text)
  if (!isWholeNumber) return rejectWithZarvicCode('ZV_PROFILE_INVALID')
  return Number(text)
}
