/** Loads what a student has submitted: homework, a reframe answer or a questionnaire. Reframe answers can be shared. */

import { zarvicRecord, zarvicTrainingShare } from '@/apis/programme'
import type { ZarvicRecordResponse, ZarvicRecordType } from '@/apis/records/programmeRecords'
import { toList } from '@/utils/lists'
import { displayClassName, displayGroupName } from './display'
import { INVALID_REQUEST, INVALID_RESPONSE, ZarvicError } from './errors'
import { sendValidatedRequest } from './validatedRequest'
import { isValidId } from './values'

/** Homework for a lesson or a meeting, and the older reframe form, which the server stores as homework. */
export const HOMEWORK_RECORD_TYPES: ZarvicRecordType[] = ['COURSE', 'LIVE_REMINDER', 'REFRAME_TRAINING']
const RECORD_TYPES: ZarvicRecordType[] = [...HOMEWORK_RECORD_TYPES, 'REFRAME_ANSWER', 'SURVEY']

export const isRecordType = (type: unknown): type is ZarvicRecordType =>
  RECORD_TYPES.some((recordType) => recordType === type)

/** Loads a record. `studentId` is its author, who may be a classmate. */
export async function getZarvicStudentRecord(
  activityId: number,
  studentId: number,
  recordId: number,
  recordType: string,
): Promise<ZarvicRecordDetail> {
  if (!isRecordType(recordType)) throw new ZarvicError(INVALID_REQUEST)
  const response = await sendValidatedRequest(zarvicRecord, {
    ids: { activityId, studentId, recordId },
    extraFields: { recordType },
    expectedFields: { activityId, recordId, type: recordType },
    isValidResponse: (record) => isValidRecord(record, studentId),
    invalidResponseCode: INVALID_RESPONSE,
  })
  return toRecordDetail(response)
}

/** Shares a reframe answer with the class, or stops sharing it. `studentId` is the author, who has to be the user. */
export async function setZarvicTrainingSharing(
  activityId: number,
  studentId: number,
  recordId: number,
  sharedWithClass: boolean,
): Promise<ZarvicRecordDetail> {
  const response = await sendValidatedRequest(zarvicTrainingShare, {
    ids: { activityId, studentId, recordId },
    extraFields: { sharedWithClass },
    expectedFields: { activityId, recordId, type: 'REFRAME_ANSWER', myStudentId: studentId, sharedWithClass },
    isValidResponse: (record) => isValidRecord(record, studentId),
    invalidResponseCode: INVALID_RESPONSE,
  })
  return toRecordDetail(response)
}

/**
 * Checks reframe answers, which are private: the app shows them to classmates only if the author has shared them with
 * the class.
 */
function isValidRecord(record: ZarvicRecordResponse, expectedAuthorId: number): boolean {
  // `myStudentId` is the user's own id in this period.
  const { type, authorStudentId, myStudentId, sharedWithClass, answers } = record
  if (type !== 'REFRAME_ANSWER') return true
  const isComplete = isValidId(myStudentId) && typeof sharedWithClass === 'boolean' && Array.isArray(answers)
  if (!isComplete) return false
  if (authorStudentId !== expectedAuthorId) return false
  const isAuthor = myStudentId === authorStudentId
  return isAuthor || sharedWithClass
}

/**
 * Leaves out the fields that have no meaning for this type of record, even if the server has sent them. Homework has a
 * `body` and a post in the learning circle, and the other records have `answers`.
 */
function toRecordDetail(record: ZarvicRecordResponse) {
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
