import { zarvicClass, zarvicRecord, zarvicStudent, zarvicStudentProfile, zarvicTrainingShare } from '@/apis/practice'
import type { RecordAnswer, RecordRow, RecordType } from '@/apis/records/programme'
import { listOf } from '@/utils/lists'
import { displayClassName, displayGroupName } from './display'
import { profileValues } from './profile/form'
import { askChecked, pageContext } from './service'
import { isId, validStudentId } from './values'

const INVALID = 'ZV_RESPONSE_INVALID'

export const HOMEWORK_RECORDS: RecordType[] = ['COURSE', 'LIVE_REMINDER', 'REFRAME_TRAINING']
const RECORD_TYPES: RecordType[] = [...HOMEWORK_RECORDS, 'REFRAME_ANSWER', 'SURVEY']
export const isRecordType = (type: unknown): type is RecordType => RECORD_TYPES.some((one) => one === type)

export async function getZarvicClass(activityId: number) {
  const answer = await askChecked(zarvicClass, {
    ids: { activityId },
    shaped: ({ myStudentId, classId, members }) => isId(myStudentId) && isId(classId) && Array.isArray(members),
    invalid: 'ZV_CLASS_RESPONSE_INVALID',
  })
  const model = {
    classId: answer.classId,
    canManagePersonnel: answer.canManagePersonnel === true && isId(answer.managementUserId),
    canViewHandbook: answer.canViewHandbook === true,
    canViewCompletion: answer.canViewCompletion === true,
    managementUserId: answer.managementUserId,
    className: displayClassName(answer.className),
    groupCount: answer.groupCount,
    members: listOf(answer.members).map(({ id, name, avatarUrl, roleId, roleName, groupName }) => ({
      id,
      name: name ?? '',
      avatarUrl: avatarUrl ?? '',
      roleId,
      roleName: roleName ?? '',
      groupName: displayGroupName(groupName),
    })),
  }
  return { context: pageContext(activityId, answer.periodName), model }
}
export type ZarvicClass = Awaited<ReturnType<typeof getZarvicClass>>['model']

/** The records of this period that the app can show. An exam shows its score, never its paper. */
const visibleRecords = (rows: RecordRow[] | undefined, period: number) =>
  listOf(rows)
    .filter(({ activityId, type }) => activityId === period && (isRecordType(type) || type === 'FINAL_EXAM'))
    .map(({ id, sourceId, type, title, submittedAt, learningDate, completed, latestScore, canViewDetail }) => ({
      id,
      sourceId,
      activityId: period,
      type,
      title,
      submittedAt,
      learningDate: learningDate ?? '',
      completed: completed === true,
      latestScore,
      homeworkEnabled: type === 'COURSE',
      canViewDetail: type !== 'FINAL_EXAM' && canViewDetail === true,
    }))
export type ZarvicRecordSummary = ReturnType<typeof visibleRecords>[number]

export async function getZarvicStudent(activityId: number, studentId: number) {
  const answer = await askChecked(zarvicStudent, {
    ids: { activityId, studentId },
    shaped: ({ records }) => Array.isArray(records),
    invalid: INVALID,
  })
  const { name, avatarUrl, roleName, joinedAt } = answer
  const model = {
    activityId,
    studentId,
    name,
    avatarUrl,
    roleName,
    joinedAt,
    className: displayClassName(answer.className),
    groupName: displayGroupName(answer.groupName),
    canViewProfile: answer.canViewProfile === true,
    records: visibleRecords(answer.records, activityId),
  }
  return { context: pageContext(activityId), model }
}
export type ZarvicStudent = Awaited<ReturnType<typeof getZarvicStudent>>['model']

/** A classmate's profile, never before it is submitted. */
export async function getZarvicStudentProfile(activityId: number, studentId: number) {
  const answer = await askChecked(zarvicStudentProfile, {
    ids: { activityId, studentId },
    shaped: ({ submitted }) => submitted === true,
    invalid: INVALID,
  })
  const { periodName, updatedAt } = answer
  return { ...profileValues(answer), activityId, studentId, submitted: true, periodName, updatedAt }
}

/** A reframe answer is its author's own until it is shared with the class. */
function mayRead({ type, authorStudentId, myStudentId, sharedWithClass, answers }: RecordAnswer, author: number) {
  if (type !== 'REFRAME_ANSWER') return true
  const shaped = validStudentId(myStudentId) && typeof sharedWithClass === 'boolean' && Array.isArray(answers)
  return shaped && authorStudentId === author && (myStudentId === author || sharedWithClass === true)
}

function recordOf(answer: RecordAnswer) {
  const { type, title, studentName, submittedAt, avatarUrl, roleName } = answer
  const homework = HOMEWORK_RECORDS.includes(type)
  const survey = type === 'SURVEY'
  return {
    title,
    studentName,
    submittedAt,
    avatarUrl,
    roleName,
    learningDate: answer.learningDate ?? '',
    className: displayClassName(answer.className),
    groupName: displayGroupName(answer.groupName),
    circlePostId: homework ? answer.circlePostId : null,
    body: homework ? answer.body : null,
    myStudentId: survey ? null : answer.myStudentId,
    authorStudentId: survey ? null : answer.authorStudentId,
    sharedWithClass: type === 'REFRAME_ANSWER' ? answer.sharedWithClass : undefined,
    answers: homework ? [] : listOf(answer.answers).map(({ id, question, answer }) => ({ id, question, answer })),
  }
}
export type ZarvicRecordDetail = ReturnType<typeof recordOf>

/** `studentId` is the record's author, not who looks at it. */
export async function getZarvicStudentRecord(
  activityId: number,
  studentId: number,
  recordId: number,
  recordType: string,
): Promise<ZarvicRecordDetail> {
  const answer = await askChecked(zarvicRecord, {
    ids: { activityId, studentId, recordId },
    more: { recordType },
    valid: isRecordType(recordType),
    echo: { activityId, recordId, type: recordType },
    shaped: (record) => mayRead(record, studentId),
    invalid: INVALID,
  })
  return recordOf(answer)
}

export async function setZarvicTrainingSharing(
  activityId: number,
  studentId: number,
  recordId: number,
  sharedWithClass: boolean,
): Promise<ZarvicRecordDetail> {
  const answer = await askChecked(zarvicTrainingShare, {
    ids: { activityId, studentId, recordId },
    more: { sharedWithClass },
    echo: { activityId, recordId, type: 'REFRAME_ANSWER', myStudentId: studentId, sharedWithClass },
    shaped: (record) => mayRead(record, studentId),
    invalid: INVALID,
  })
  return recordOf(answer)
}
