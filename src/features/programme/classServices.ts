/** Loads a class of the programme and its students. */

import { zarvicClass, zarvicStudent, zarvicStudentProfile } from '@/apis/programme'
import type { ZarvicRecordRow } from '@/apis/records/programmeRecords'
import { toList } from '@/utils/lists'
import { displayClassName, displayGroupName } from './display'
import { INVALID_RESPONSE } from './errors'
import { PROGRAMME } from './period'
import { toFormValues } from './profile/form'
import { isRecordType } from './recordServices'
import { sendValidatedRequest } from './validatedRequest'
import { isPositiveInteger } from './values'

/**
 * The period to which a loaded class or student belongs, with the values by which the server recognizes the programme.
 * The functions below return it as `context`, and the class or student itself as `model`.
 */
export type ZarvicPageContext = typeof PROGRAMME & { activityId: number; periodName: string }

export const createPageContext = (activityId: number, periodName?: string): ZarvicPageContext => ({
  ...PROGRAMME,
  activityId,
  periodName: periodName ?? '',
})

export async function getZarvicClass(activityId: number) {
  const response = await sendValidatedRequest(zarvicClass, {
    ids: { activityId },
    isValidResponse: ({ myStudentId, classId, members }) =>
      isPositiveInteger(myStudentId) && isPositiveInteger(classId) && Array.isArray(members),
    invalidResponseCode: 'ZV_CLASS_RESPONSE_INVALID',
  })
  const schoolClass = {
    classId: response.classId,
    // Class officers are managed on a page that needs `managementUserId`.
    canManagePersonnel: response.canManagePersonnel === true && isPositiveInteger(response.managementUserId),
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
  return { context: createPageContext(activityId, response.periodName), model: schoolClass }
}
export type ZarvicClass = Awaited<ReturnType<typeof getZarvicClass>>['model']

export async function getZarvicStudent(activityId: number, studentId: number) {
  const response = await sendValidatedRequest(zarvicStudent, {
    ids: { activityId, studentId },
    isValidResponse: ({ records }) => Array.isArray(records),
    invalidResponseCode: INVALID_RESPONSE,
  })
  const { name, avatarUrl, roleName, joinedAt } = response
  const student = {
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
  // This response doesn't contain the name of the period.
  return { context: createPageContext(activityId), model: student }
}
export type ZarvicStudent = Awaited<ReturnType<typeof getZarvicStudent>>['model']

/** Whether the app lists the record. Exams are listed with their score, but have no record page. */
const canListRecord = ({ type }: ZarvicRecordRow) => isRecordType(type) || type === 'FINAL_EXAM'

/** Returns the records of one period, without those of types that the app can't show. */
const visibleRecords = (records: ZarvicRecordRow[] | undefined, activityId: number) =>
  toList(records)
    .filter((record) => record.activityId === activityId && canListRecord(record))
    .map(({ id, sourceId, type, title, submittedAt, learningDate, completed, latestScore, canViewDetail }) => ({
      id,
      sourceId,
      activityId,
      type,
      title,
      submittedAt,
      learningDate: learningDate ?? '',
      completed: completed === true,
      latestScore,
      canViewDetail: type !== 'FINAL_EXAM' && canViewDetail === true,
    }))
export type ZarvicRecordSummary = ReturnType<typeof visibleRecords>[number]

/** Loads the profile of a classmate. Throws an error if the classmate hasn't submitted one yet. */
export async function getZarvicStudentProfile(activityId: number, studentId: number) {
  const response = await sendValidatedRequest(zarvicStudentProfile, {
    ids: { activityId, studentId },
    isValidResponse: ({ submitted }) => submitted === true,
    invalidResponseCode: INVALID_RESPONSE,
  })
  const { periodName, updatedAt } = response
  return { ...toFormValues(response), activityId, studentId, periodName, updatedAt }
}
