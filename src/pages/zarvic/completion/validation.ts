import type { ZarvicCompletionResponse, ZarvicCompletionOption } from '@/apis/records/programme'
import { isIntegerBetween, validStudentId } from '@/features/programme/values'

/**
 * Checks the server's list of the students who have completed an assignment. The app shows nothing of a contradictory
 * list.
 */

export const EMPTY_TITLES = {
  NOT_OPEN: '作业尚未开放',
  NO_DAY: '本期暂无学习安排',
  NO_ASSIGNMENT: '这一天暂无可统计作业',
}

/** Returns the number of students on all pages of the requested list. */
export function getListLength({
  emptyReason,
  status,
  completed = 0,
  incomplete = 0,
}: ZarvicCompletionResponse): number {
  if (emptyReason) return 0
  return status === 'COMPLETED' ? completed : incomplete
}

export const isValidCompletion = (response: ZarvicCompletionResponse) =>
  isClassValid(response) && areFiltersValid(response) && areCountsValid(response) && areStudentsValid(response)

/** For example `2024-03-05 19:30:00`. */
const DATE_AND_TIME = /^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/

const isClassValid = ({ classId, updatedAt }: ZarvicCompletionResponse) =>
  validStudentId(classId) && DATE_AND_TIME.test(updatedAt)

function areFiltersValid({ days, assignments, groups, groupNo }: ZarvicCompletionResponse): boolean {
  const isOption = ({ id, label, available }: ZarvicCompletionOption) =>
    isIntegerBetween(id, 0) && typeof label === 'string' && typeof available === 'boolean'
  const areOptionsValid = [days, assignments, groups].every((options) => isListOf(options, isOption))
  return areOptionsValid && (groupNo === undefined || groups.some(({ id }) => id === groupNo))
}

function areCountsValid(response: ZarvicCompletionResponse): boolean {
  const { emptyReason, days, dayId, assignments, contentId, total, completed, incomplete, completionRate } = response
  if (emptyReason) {
    const isKnownReason = Object.keys(EMPTY_TITLES).includes(emptyReason)
    return isKnownReason && contentId === undefined && total === undefined && completionRate === undefined
  }
  if (!isAvailable(days, dayId) || !isAvailable(assignments, contentId)) return false
  if (!isIntegerBetween(completed, 0) || !isIntegerBetween(incomplete, 0)) return false
  if (total !== completed + incomplete) return false
  const expectedRate = total > 0 ? Math.round((100 * completed) / total) : undefined
  return completionRate === expectedRate
}

const isAvailable = (options: ZarvicCompletionOption[], id?: number) =>
  validStudentId(id) && options.some((option) => option.id === id && option.available)

function areStudentsValid(response: ZarvicCompletionResponse): boolean {
  const { members: students, groupNo, page, pageSize } = response
  const isStudent = (student: ZarvicCompletionResponse['members'][number]) => {
    const isInRequestedGroup = groupNo === undefined || student.groupNo === groupNo
    const hasValidFields =
      validStudentId(student.id) && typeof student.name === 'string' && isIntegerBetween(student.groupNo, 0)
    return hasValidFields && isInRequestedGroup
  }
  const studentsOnEarlierPages = (page - 1) * pageSize
  const remainingLength = Math.max(0, getListLength(response) - studentsOnEarlierPages)
  return isListOf(students, isStudent) && students.length === Math.min(pageSize, remainingLength)
}

/** Whether `list` is a list of valid rows with unique ids. */
function isListOf<T extends { id: number }>(list: T[], isValidRow: (row: T) => boolean): boolean {
  const areRowsValid = Array.isArray(list) && list.every((row) => row && isValidRow(row))
  if (!areRowsValid) return false
  const uniqueIds = new Set(list.map(({ id }) => id))
  return uniqueIds.size === list.length
}
