import { zarvicClass, zarvicRecord, zarvicStudent, zarvicStudentProfile, zarvicTrainingShare } from '@/apis/practice'
import type { RecordResponse, RecordRow, RecordType } from '@/apis/records/programme'
import { toList } from '@/utils/lists'
import { displayClassName, displayGroupName } from './display'
import { profileValues } from './profile/form'
import { createPageContext, sendValidatedRequest } from './validatedRequest'
import { isNumericId, validStudentId } from './values'

/** What the server sends about a class, its students and their records. */

const INVALID_RESPONSE = 'ZV_RESPONSE_INVALID'

export const HOMEWORK_RECORD_TYPES: RecordType[] = ['COURSE', 'LIVE_REMINDER', 'REFRAME_TRAINING']
const RECORD_TYPES: RecordType[] = [...HOMEWORK_RECORD_TYPES, 'REFRAME_ANSWER', 'SURVEY']
export const isRecordType = (type: unknown): type is RecordType =>
  RECORD_TYPES.some((recordType) => recordType === type)

export async function getZarvicClass(activityId: number) {
  const response = await sendValidatedRequest(zarvicClass, {
    ids: { activityId },
    isValidResponse: ({ myStudentId, classId, members }) =>
      isNumericId(myStudentId) && isNumericId(classId) && Array.isArray(members),
    invalidResponseCode: 'ZV_CLASS_RESPONSE_INVALID',
  })
  const model = {
    classId: response.classId,
    canManagePersonnel: response.canManagePersonnel === true && isNumericId(response.managementUserId),
    canViewHandbook: response.canViewHandbook === true,
    canViewCompletion: response.canViewCompletion === true,
    managementUserId: response.managementUserId,
    className: displayClassName(response.className),
    groupCount: response.groupCount,
    members: toList(response.members).map(({ id, name, avatarUrl, roleId, roleName, groupName }) => ({
      id,
      name: name ?? '',
      avatarUrl: avatarUrl ?? '',
      roleId,
      roleName: roleName ?? '',
      groupName: displayGroupName(groupName),
    })),
  }
  return { context: createPageContext(activityId, response.periodName), model }
}
export type ZarvicClass = Awaited<ReturnType<typeof getZarvicClass>>['model']

export async function getZarvicStudent(activityId: number, studentId: number) {
  const response = await sendValidatedRequest(zarvicStudent, {
    ids: { activityId, studentId },
    isValidResponse: ({ records }) => Array.isArray(records),
    invalidResponseCode: INVALID_RESPONSE,
  })
  const { name, avatarUrl, roleName, joinedAt } = response
  const model = {
    activityId,
    studentId,
    name,
    avatarUrl,
    roleName,
    joinedAt,
    className: displayClassName(response.className),
    groupName: displayGroupName(response.groupName),
    canViewProfile: response.canViewProfile === true,
    records: visibleRecords(response.records, activityId),
  }
  return { context: createPageContext(activityId), model }
}
export type ZarvicStudent = Awaited<ReturnType<typeof getZarvicStudent>>['model']

/** Keeps the records of this period that the app can show. Of an exam it shows only the score, never the paper. */
const visibleRecords = (records: RecordRow[] | undefined, periodId: number) =>
  toList(records)
    .filter(({ activityId, type }) => activityId === periodId && (isRecordType(type) || type === 'FINAL_EXAM'))
    .map(({ id, sourceId, type, title, submittedAt, learningDate, completed, latestScore, canViewDetail }) => ({
      id,
      sourceId,
      activityId: periodId,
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

/** Loads the profile of a classmate. Fails if they haven't submitted it yet. */
export async function getZarvicStudentProfile(activityId: number, studentId: number) {
  const response = await sendValidatedRequest(zarvicStudentProfile, {
    ids: { activityId, studentId },
    isValidResponse: ({ submitted }) => submitted === true,
    invalidResponseCode: INVALID_RESPONSE,
  })
  const { periodName, updatedAt } = response
  return { ...profileValues(response), activityId, studentId, submitted: true, periodName, updatedAt }
}

/** `studentId` is the author of the record, who may be a classmate. */
export async function getZarvicStudentRecord(
  activityId: number,
  studentId: number,
  recordId: number,
  recordType: string,
): Promise<ZarvicRecordDetail> {
  const response = await sendValidatedRequest(zarvicRecord, {
    ids: { activityId, studentId, recordId },
    extraFields: { recordType },
    areExtraFieldsValid: isRecordType(recordType),
    echoedFields: { activityId, recordId, type: recordType },
    isValidResponse: (record) => canViewRecord(record, studentId),
    invalidResponseCode: INVALID_RESPONSE,
  })
  return toRecordDetail(response)
}

/** Shares the student's own reframe answer with the class, or stops sharing it. */
export async function setZarvicTrainingSharing(
  activityId: number,
  studentId: number,
  recordId: number,
  sharedWithClass: boolean,
): Promise<ZarvicRecordDetail> {
  const response = await sendValidatedRequest(zarvicTrainingShare, {
    ids: { activityId, studentId, recordId },
    extraFields: { sharedWithClass },
    echoedFields: { activityId, recordId, type: 'REFRAME_ANSWER', myStudentId: studentId, sharedWithClass },
    isValidResponse: (record) => canViewRecord(record, studentId),
    invalidResponseCode: INVALID_RESPONSE,
  })
  return toRecordDetail(response)
}

/** Only the author can see a reframe answer, unless it is shared with the class. */
function canViewRecord(record: RecordResponse, expectedAuthorId: number) {
  const { type, authorStudentId, myStudentId, sharedWithClass, answers } = record
  if (type !== 'REFRAME_ANSWER') return true
  const isComplete = validStudentId(myStudentId) && typeof sharedWithClass === 'boolean' && Array.isArray(answers)
  if (!isComplete || authorStudentId !== expectedAuthorId) return false
  return myStudentId === authorStudentId || sharedWithClass
}

function toRecordDetail(record: RecordResponse) {
  const { type, title, studentName, submittedAt, avatarUrl, roleName } = record
  const isHomework = HOMEWORK_RECORD_TYPES.includes(type)
  const isSurvey = type === 'SURVEY'
  return {
    title,
    studentName,
    submittedAt,
    avatarUrl,
    roleName,
    learningDate: record.learningDate ?? '',
    className: displayClassName(record.className),
    groupName: displayGroupName(record.groupName),
    circlePostId: isHomework ? record.circlePostId : null,
    body: isHomework ? record.body : null,
    myStudentId: isSurvey ? null : record.myStudentId,
    authorStudentId: isSurvey ? null : record.authorStudentId,
    sharedWithClass: type === 'REFRAME_ANSWER' ? record.sharedWithClass : undefined,
    answers: isHomework ? [] : toList(record.answers).map(({ id, question, answer }) => ({ id, question, answer })),
  }
}
export type ZarvicRecordDetail = ReturnType<typeof toRecordDetail>
