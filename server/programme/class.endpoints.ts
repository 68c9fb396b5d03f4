import type { RecordResponse, RecordRow } from '@/apis/records/programme'
import { formatChinaTime } from '../core/time'
import { requireClass, requireClassmate, throwCode, isCadre, canManageClass } from './access'
import { studyRecords } from '../database/programme/books'
import { getAttempts } from './exam'
import { HANDBOOK } from './handbook'
import { toRecordSummary, toProfileResponse, getRecords, describeStudent } from './records'
import { defineEndpoints, type Call, type Complete } from '../core/endpoints'
import { getClassStudents, type Student } from '../database/practice/runs'

const mayViewProfile = (viewer: Student, student: Student) => viewer === student || isCadre(viewer)

function getRecord(call: Call, recordType: string): Complete<RecordResponse> {
  const { period, student, classmate } = requireClassmate(call)
  const recordId = Number(call.fields.recordId)
  const record =
    getRecords(call.db, classmate).find(({ id, type }) => id === recordId && type === recordType) ??
    throwCode('ZV_RECORD_NOT_FOUND')
  if (!record.canView(student)) throwCode('ZV_RECORD_FORBIDDEN')
  return {
    ...toRecordSummary(record),
    ...describeStudent(call.db, classmate),
    ...record.details,
    activityId: period.run.id,
    recordId: record.id,
    studentName: classmate.name,
    myStudentId: student.id,
    authorStudentId: classmate.id,
  }
}

/** The record of the latest attempt. It contains only the score, since nobody may see the paper. */
function toExamRecord({ db }: Call, student: Student): Complete<RecordRow[]> {
  return getAttempts(db, student)
    .slice(-1)
    .map(({ id, content, time, score }) => ({
      id: `FINAL_EXAM:${id}`,
      sourceId: undefined,
      activityId: student.activityId,
      type: 'FINAL_EXAM',
      title: content.title,
      submittedAt: formatChinaTime(time),
      learningDate: formatChinaTime(content.openAt).slice(0, 10),
      completed: true,
      latestScore: score,
      canViewDetail: false,
    }))
}

/** Nobody has written a handbook for this period. */
const PERIOD_WITHOUT_HANDBOOK = 402

export default defineEndpoints({
  zarvicHandbook: (call) => {
    const { period, student } = requireClass(call)
    if (!isCadre(student)) throwCode('ZV_HANDBOOK_FORBIDDEN')
    const configured = period.run.id !== PERIOD_WITHOUT_HANDBOOK
    return { activityId: period.run.id, configured, html: configured ? HANDBOOK : undefined }
  },

  zarvicClass: (call) => {
    const { period, student, schoolClass } = requireClass(call)
    return {
      activityId: period.run.id,
      periodName: period.run.name,
      myStudentId: student.id,
      classId: schoolClass.id,
      className: schoolClass.name,
      groupCount: schoolClass.groups,
      canManagePersonnel: canManageClass(student),
      managementUserId: canManageClass(student) ? schoolClass.teacherId : undefined,
      canViewHandbook: isCadre(student),
      canViewCompletion: isCadre(student),
      members: getClassStudents(call.db, schoolClass.id).map((member) => {
        const { avatarUrl, roleName, groupName } = describeStudent(call.db, member)
        return { id: member.id, name: member.name, roleId: member.roleId, avatarUrl, roleName, groupName }
      }),
    }
  },

  zarvicStudent: (call) => {
    const { db } = call
    const { period, student, classmate } = requireClassmate(call)
    const activityId = period.run.id
    return {
      ...describeStudent(db, classmate),
      activityId,
      studentId: classmate.id,
      name: classmate.name,
      joinedAt: formatChinaTime(classmate.joinedAt),
      canViewProfile: mayViewProfile(student, classmate) && studyRecords(db).profiles.has(classmate.id),
      records: [
        ...toExamRecord(call, classmate),
        ...getRecords(db, classmate).map((record) => ({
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
    if (!mayViewProfile(student, classmate)) throwCode('ZV_PROFILE_DETAIL_FORBIDDEN')
    const profile = toProfileResponse(call.db, period, classmate)
    return profile.submitted ? profile : throwCode('ZV_PROFILE_NOT_FOUND')
  },

  zarvicRecord: (call) => getRecord(call, call.fields.recordType),

  zarvicTrainingShare: (call) => {
    const { student, classmate } = requireClassmate(call)
    if (student !== classmate) throwCode('ZV_RECORD_FORBIDDEN')
    const recordId = Number(call.fields.recordId)
    const reframe = studyRecords(call.db).reframes.find((row) => row.student === student && row.id === recordId)
    if (reframe) reframe.shared = call.fields.sharedWithClass === 'true'
    return getRecord(call, 'REFRAME_ANSWER')
  },
})
