import type { ProfileKey } from '@/apis/records/programme'
import { defineEndpoints, type Call } from '../core/endpoints'
import { completeContent } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { requireStudent, throwCode } from './access'
import { toProfileResponse } from './profile'

/** The enrollment profile, in which students introduce themselves. They can submit it once in each period. */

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
    if (study.profiles.has(student.id)) return throwCode('ZV_PROFILE_SUBMITTED')
    const submittedAt = call.db.now()
    study.profiles.set(student.id, { fields: parseProfile(call), submittedAt })
    const content = period.contents.find(({ type }) => type === 'INTAKE_QUESTIONNAIRE')
    if (content) completeContent(study, { student, content }, submittedAt)
    return toProfileResponse(call.db, period, student)
  },
})

/** Leaves out empty fields. Rejects the call if a required field is empty, or if a number can't be read. */
function parseProfile({ fields }: Call): Partial<Record<ProfileKey, string | number>> {
  const profile: Partial<Record<ProfileKey, string | number>> = {}
  for (const key of [...REQUIRED_FIELDS, ...OPTIONAL_FIELDS]) {
    const text = fields[key]?.trim()
    if (text) profile[key] = NUMERIC_FIELDS.includes(key) ? parseWholeNumber(text) : text
  }
  const isComplete = REQUIRED_FIELDS.every((key) => profile[key] !== undefined)
  return isComplete ? profile : throwCode('ZV_PROFILE_INVALID')
}

const parseWholeNumber = (text: string) => (/^\d+$/.test(text) ? Number(text) : throwCode('ZV_PROFILE_INVALID'))
