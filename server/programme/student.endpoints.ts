import type { ZarvicRecordResponse, ZarvicRecordRow } from '@/apis/records/programme'
import { defineEndpoints, type Call, type Complete } from '../core/endpoints'
import { formatChinaTime } from '../core/time'
import type { Student } from '../database/practice/activities'
import { getStudyRecords } from '../database/programme/studyRecords'
import { isCadre, requireClassmate, throwCode } from './access'
import { getExamAttempts } from './exam'
import { toProfileResponse } from './profile'
import { describeStudent, getStudentRecords, toRecordSummary } from './studentRecords'

/** A student as others in the class see them: the profile, and the records of what the student has submitted. */

const canViewProfile = (viewer: Student, student: Student) => viewer === student || isCadre(viewer)

export default defineEndpoints({
  zarvicStudent: (call) => {
    const { db } = call
    const { period, student, classmate } = requireClassmate(call)
    const activityId = period.activity.id
    const hasProfile = getStudyRecords(db).profiles.has(classmate.id)
    return {
      ...describeStudent(db, classmate),
      activityId,
      studentId: classmate.id,
      name: classmate.name,
      joinedAt: formatChinaTime(classmate.joinedAt),
      canViewProfile: canViewProfile(student, classmate) && hasProfile,
      records: [
        ...getExamRows(call, classmate),
        ...getStudentRecords(db, classmate).map((record) => ({
          ...toRecordSummary(record),
          id: `${record.type}:${record.id}`,
          sourceId: record.id,
          activityId,
          completed: true,
          latestScore: undefined,
          canViewDetail: record.canView(student),
        })),
      ],
    }
  },

  zarvicStudentProfile: (call) => {
    const { period, student, classmate } = requireClassmate(call)
    if (!canViewProfile(student, classmate)) return throwCode('ZV_PROFILE_DETAIL_FORBIDDEN')
    const profile = toProfileResponse(call.db, period, classmate)
    return profile.submitted ? profile : throwCode('ZV_PROFILE_NOT_FOUND')
  },

  zarvicRecord: (call) => getRecordResponse(call, call.fields.recordType),

  /** Shares the user's own reframe answer with the class, or stops sharing it. */
  zarvicTrainingShare: (call) => {
    const { student, classmate } = requireClassmate(call)
    if (student !== classmate) return throwCode('ZV_RECORD_FORBIDDEN')
    const recordId = Number(call.fields.recordId)
    const reframeAnswer = getStudyRecords(call.db).reframeAnswers.find(
      (answer) => answer.student === student && answer.id === recordId,
    )
    if (reframeAnswer) reframeAnswer.isSharedWithClass = call.fields.sharedWithClass === 'true'
    return getRecordResponse(call, 'REFRAME_ANSWER')
  },
})

/**
 * A student who has taken the exam has one row for it, with the score of the latest attempt. The row leads to no
 * record, since nobody may see the paper again.
 */
function getExamRows({ db }: Call, student: Student): Complete<ZarvicRecordRow[]> {
  const latestAttempt = getExamAttempts(db, student).at(-1)
  if (!latestAttempt) return []
  const { id, content, submittedAt, score } = latestAttempt
  return [
    {
      id: `FINAL_EXAM:${id}`,
      sourceId: undefined,
      activityId: student.activityId,
      type: 'FINAL_EXAM',
      title: content.title,
      submittedAt: formatChinaTime(submittedAt),
      learningDate: formatChinaTime(content.openAt).slice(0, 10),
      completed: true,
      latestScore: score,
      canViewDetail: false,
    },
  ]
}

function getRecordResponse(call: Call, recordType: string): Complete<ZarvicRecordResponse> {
  const { period, student, classmate } = requireClassmate(call)
  const recordId = Number(call.fields.recordId)
  const records = getStudentRecords(call.db, classmate)
  const record = records.find(({ id, type }) => id === recordId && type === recordType)
  if (!record) return throwCode('ZV_RECORD_NOT_FOUND')
  if (!record.canView(student)) return throwCode('ZV_RECORD_FORBIDDEN')
  return {
    ...toRecordSummary(record),
    ...describeStudent(call.db, classmate),
    ...record.details,
    activityId: period.activity.id,
    recordId: record.id,
    studentName: classmate.name,
    myStudentId: student.id,
    authorStudentId: classmate.id,
  }
}
