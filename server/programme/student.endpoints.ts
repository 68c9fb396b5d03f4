/**
 * The page of a student in the user's class, who can also be the user: the profile, and the records of what the student
 * has submitted. In this file, `viewer` is the user, and `classmate` the student whose page it is.
 */

import type { ZarvicRecordResponse, ZarvicRecordRow } from '@/apis/records/programmeRecords'
import { defineEndpoints, type Call, type Complete } from '../core/endpoints'
import { formatChinaTime } from '../core/time'
import type { Student } from '../database/practice/activities'
import { getStudyRecords } from '../database/programme/studyRecords'
import { isClassOfficer, rejectWithZarvicCode, requireClassmate } from './access'
import { getExamAttempts } from './exam'
import { describeStudent, toProfileResponse } from './profile'
import { getStudentRecords, toRecordSummary } from './studentRecords'
import { formatDate } from './timeFormats'

export default defineEndpoints({
  zarvicStudent: (call) => {
    const { db } = call
    const { period, student: viewer, classmate } = requireClassmate(call)
    const activityId = period.activity.id
    const recordRows = getStudentRecords(db, classmate).map((record) => ({
      ...toRecordSummary(record),
      id: `${record.type}:${record.id}`,
      sourceId: record.id,
      activityId,
      completed: true,
      latestScore: undefined,
      canViewDetail: record.canView(viewer),
    }))
    return {
      ...describeStudent(db, classmate),
      activityId,
      studentId: classmate.id,
      name: classmate.name,
      joinedAt: formatChinaTime(classmate.joinedAt),
      canViewProfile: canViewProfile(viewer, classmate) && hasProfile(call, classmate),
      // The exam always comes first. The other records are sorted by time.
      records: [...getExamRows(call, classmate), ...recordRows],
    }
  },

  zarvicStudentProfile: (call) => {
    const { period, student: viewer, classmate } = requireClassmate(call)
    if (!canViewProfile(viewer, classmate)) return rejectWithZarvicCode('ZV_PROFILE_DETAIL_FORBIDDEN')
    if (!hasProfile(call, classmate)) return rejectWithZarvicCode('ZV_PROFILE_NOT_FOUND')
    return toProfileResponse(call.db, period, classmate)
  },

  zarvicRecord: (call) => getRecordResponse(call, call.fields.recordType),

  /** Shares the user's own reframe answer with the class, or stops sharing it. */
  zarvicTrainingShare: (call) => {
    const { student: viewer, classmate } = requireClassmate(call)
    if (viewer !== classmate) return rejectWithZarvicCode('ZV_RECORD_FORBIDDEN')
    const recordId = Number(call.fields.recordId)
    const reframeAnswer = getStudyRecords(call.db).reframeAnswers.find(
      ({ student, id }) => student === viewer && id === recordId,
    )
    if (!reframeAnswer) return rejectWithZarvicCode('ZV_RECORD_NOT_FOUND')
    reframeAnswer.isSharedWithClass = call.fields.sharedWithClass === 'true'
    return getRecordResponse(call, 'REFRAME_ANSWER')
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

function getRecordResponse(call: Call, recordType: string): Complete<ZarvicRecordResponse> {
  const { period, student: viewer, classmate } = requireClassmate(call)
  const recordId = Number(call.fields.recordId)
  const records = getStudentRecords(call.db, classmate)
  const record = records.find(({ id, type }) => id === recordId && type === recordType)
  if (!record) return rejectWithZarvicCode('ZV_RECORD_NOT_FOUND')
  if (!record.canView(viewer)) return rejectWithZarvicCode('ZV_RECORD_FORBIDDEN')
  return {
    ...toRecordSummary(record),
    ...describeStudent(call.db, classmate),
    ...record.details,
    activityId: period.activity.id,
    recordId: record.id,
    studentName: classmate.name,
    myStudentId: viewer.id,
    authorStudentId: classmate.id,
  }
}
