import type { RecordAnswer, RecordRow } from '@/apis/records/programme'
import { chinaTime } from '../core/time'
import { attendClass, attendClassmate, deny, isCadre, managesClass } from './access'
import { books } from '../world/programme/books'
import { attemptsOf } from './exam'
import { HANDBOOK } from './handbook'
import { headOf, profileRow, recordsOf, standingOf } from './records'
import { family, type Call, type Said } from '../core/family'
import { membersOf, type Student } from '../world/practice/runs'

const mayReadProfile = (viewer: Student, student: Student) => viewer === student || isCadre(viewer)

function recordRow(call: Call, recordType: string): Said<RecordAnswer> {
  const { period, student, classmate } = attendClassmate(call)
  const asked = Number(call.fields.recordId)
  const record =
    recordsOf(call.world, classmate).find(({ id, type }) => id === asked && type === recordType) ??
    deny('ZV_RECORD_NOT_FOUND')
  if (!record.mayRead(student)) deny('ZV_RECORD_FORBIDDEN')
  return {
    ...headOf(record),
    ...standingOf(call.world, classmate),
    ...record.details,
    activityId: period.run.id,
    recordId: record.id,
    studentName: classmate.name,
    myStudentId: student.id,
    authorStudentId: classmate.id,
  }
}

/** The class sees the latest score, never the paper. */
function examRows({ world }: Call, student: Student): Said<RecordRow[]> {
  return attemptsOf(world, student)
    .slice(-1)
    .map(({ id, content, time, score }) => ({
      id: `FINAL_EXAM:${id}`,
      sourceId: undefined,
      activityId: student.runId,
      type: 'FINAL_EXAM',
      title: content.title,
      submittedAt: chinaTime(time),
      learningDate: chinaTime(content.openAt).slice(0, 10),
      completed: true,
      latestScore: score,
      canViewDetail: false,
    }))
}

/** The one period for which nobody has written a handbook. */
const WITHOUT_HANDBOOK = 402

export default family({
  zarvicHandbook: (call) => {
    const { period, student } = attendClass(call)
    if (!isCadre(student)) deny('ZV_HANDBOOK_FORBIDDEN')
    const configured = period.run.id !== WITHOUT_HANDBOOK
    return { activityId: period.run.id, configured, html: configured ? HANDBOOK : undefined }
  },

  zarvicClass: (call) => {
    const { period, student, schoolClass } = attendClass(call)
    return {
      activityId: period.run.id,
      periodName: period.run.name,
      myStudentId: student.id,
      classId: schoolClass.id,
      className: schoolClass.name,
      groupCount: schoolClass.groups,
      canManagePersonnel: managesClass(student),
      managementUserId: managesClass(student) ? schoolClass.teacherId : undefined,
      canViewHandbook: isCadre(student),
      canViewCompletion: isCadre(student),
      members: membersOf(call.world, schoolClass.id).map((one) => {
        const { avatarUrl, roleName, groupName } = standingOf(call.world, one)
        return { id: one.id, name: one.name, roleId: one.roleId, avatarUrl, roleName, groupName }
      }),
    }
  },

  zarvicStudent: (call) => {
    const { world } = call
    const { period, student, classmate } = attendClassmate(call)
    const activityId = period.run.id
    return {
      ...standingOf(world, classmate),
      activityId,
      studentId: classmate.id,
      name: classmate.name,
      joinedAt: chinaTime(classmate.joined),
      canViewProfile: mayReadProfile(student, classmate) && books(world).profiles.has(classmate.id),
      records: [
        ...examRows(call, classmate),
        ...recordsOf(world, classmate).map((record) => ({
          ...headOf(record),
          id: `${record.type}:${record.id}`,
          sourceId: record.id,
          activityId,
          completed: true,
          latestScore: undefined,
          canViewDetail: record.mayRead(student),
        })),
      ],
    }
  },

  zarvicStudentProfile: (call) => {
    const { period, student, classmate } = attendClassmate(call)
    if (!mayReadProfile(student, classmate)) deny('ZV_PROFILE_DETAIL_FORBIDDEN')
    const profile = profileRow(call.world, period, classmate)
    return profile.submitted ? profile : deny('ZV_PROFILE_NOT_FOUND')
  },

  zarvicRecord: (call) => recordRow(call, call.fields.recordType),

  zarvicTrainingShare: (call) => {
    const { student, classmate } = attendClassmate(call)
    if (student !== classmate) deny('ZV_RECORD_FORBIDDEN')
    const answer = books(call.world).reframes.find(
      (one) => one.student === student && one.id === Number(call.fields.recordId),
    )
    if (answer) answer.shared = call.fields.sharedWithClass === 'true'
    return recordRow(call, 'REFRAME_ANSWER')
  },
})
