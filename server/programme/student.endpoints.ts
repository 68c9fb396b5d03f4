/**
 * The endpoints for the page of a student in the user's class, who can also be the user: the profile, and the records
 * of what the student has submitted. In this file, `viewer` is the user, and `classmate` the student whose page it is.
 */

import type { ZarvicRecordResponse, ZarvicRecordRow } from '@/apis/records/programmeRecords'
import type { Database } from '../core/database'
import { defineEndpoints, type Call, type Complete } from '../core/endpoints'
import { formatChinaTime } from '../core/time'
import type { Student } from '../database/practice/activities'
import { getStudyRecords } from '../database/programme/studyRecords'
import { isClassOfficer, rejectWithZarvicCode, requireClassmate, type ClassmateAccess } from './access'
import { getExamAttempts } from './exam'
import { toProfileResponse } from './profile'
import { toStudentFields } from './students'
import { getSubmittedWork, toSummary } from './submittedWork'
import { formatDate } from './timeFormats'

export default defineEndpoints({
  /** The student, with the list of their records. */
  zarvicStudent: (call) => {
    const { db } = call
    const { period, student: viewer, classmate } = requireClassmate(call)
    const activityId = period.activity.id
    const recordRows = getSubmittedWork(db, classmate).map((record) => ({
      ...toSummary(record),
      // Exams have rows, too, and all rows need different ids.
      id: `${record.type}:${record.id}`,
      sourceId: record.id,
      activityId,
      completed: true,
      latestScore: undefined,
      canViewDetail: record.canView(viewer),
    }))
    return {
      ...toStudentFields(db, classmate),
      activityId,
      studentId: classmate.id,
      name: classmate.name,
      joinedAt: formatChinaTime(classmate.joinedAt),
      canViewProfile: canViewProfile(viewer, classmate) && hasProfile(call, classmate),
      // The exam always comes first. The other records are sorted by time.
      records: [...getExamRows(call, classmate), ...recordRows],
    }
  },

  /** The student's enrollment profile. */
  zarvicStudentProfile: (call) => {
    const { period, student: viewer, classmate } = requireClassmate(call)
    if (!canViewProfile(viewer, classmate)) return rejectWithZarvicCode('ZV_PROFILE_DETAIL_FORBIDDEN')
    if (!hasProfile(call, classmate)) return rejectWithZarvicCode('ZV_PROFILE_NOT_FOUND')
    return toProfileResponse(call.db, period, classmate)
  },

  /** One of the student's records. */
  zarvicRecord: (call) => {
    const { recordType, recordId } = call.fields
    return getRecordResponse(call.db, requireClassmate(call), { recordType, recordId: Number(recordId) })
  },

  /** Shares the user's own answer to a reframe exercise with the class, or stops sharing it. */
  zarvicTrainingShare: (call) => {
    const access = requireClassmate(call)
    const { student: viewer, classmate } = access
    if (viewer !== classmate) return rejectWithZarvicCode('ZV_RECORD_FORBIDDEN')
    const recordId = Number(call.fields.recordId)
    const reframeAnswer = getStudyRecords(call.db).reframeAnswers.find(
      ({ student, id }) => student === viewer && id === recordId,
    )
    if (!reframeAnswer) return rejectWithZarvicCode('ZV_RECORD_NOT_FOUND')
    reframeAnswer.isSharedWithClass = call.fields.sharedWithClass === 'true'
    return getRecordResponse(call.db, access, { recordType: 'REFRAME_ANSWER', recordId })
  },
})

const canViewProfile = (viewer: Student, classmate: Student) => viewer === classmate || isClassOfficer(viewer)

const hasProfile = ({ db }: Call, { id }: Student) => getStudyRecords(db).profilesByStudentId.has(id)

/**
 * Returns one row with the score of the latest attempt, or no row if the student hasn't taken the exam. The row can't
 * be opened, since nobody may see the paper again.
 */
function getExamRows({ db }: Call, classmate: Student): Complete<ZarvicRecordRow[]> {
  const latestAttempt = getExamAttempts(db, classmate).at(-1)
  if (!latestAttempt) return []
  const { id, contentItem, submittedAt, score } = latestAttempt
  return [
    {
      id: `FINAL_EXAM:${id}`,
      sourceId: undefined,
      activityId: classmate.activityId,
      type: 'FINAL_EXAM',
      title: contentItem.title,
      submittedAt: formatChinaTime(submittedAt),
      learningDate: formatDate(contentItem.displayedOpenAt),
      completed: true,
      latestScore: score,
      canViewDetail: false,
    },
  ]
}

function getRecordResponse(
  db: Database,
  { period, student: viewer, classmate }: ClassmateAccess,
  { recordType, recordId }: { recordType: string; recordId: number },
): Complete<ZarvicRecordResponse> {
  const record = getSubmittedWork(db, classmate).find(({ id, type }) => id === recordId && type === recordType)
  if (!record) return rejectWithZarvicCode('ZV_RECORD_NOT_FOUND')
  if (!record.canView(viewer)) return rejectWithZarvicCode('ZV_RECORD_FORBIDDEN')
  return {
    ...toSummary(record),
    ...toStudentFields(db, classmate),
    ...record.details,
    activityId: period.activity.id,
    recordId: record.id,
    studentName: classmate.name,
    myStudentId: viewer.id,
    authorStudentId: classmate.id,
  }
}
