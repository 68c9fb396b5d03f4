/**
 * Checks the server's list of the students who have completed an assignment. If its fields contradict each other, the
 * whole list is rejected, because nobody could tell which of them is right.
 */

import type { ZarvicCompletionResponse, ZarvicCompletionOption } from '@/apis/records/programmeClass'
import { isIntegerBetween, validStudentId as isValidId } from '@/features/programme/values'
import { EMPTY_REASON_TITLES } from './emptyReasons'

export const isNonNegativeInteger = (value: unknown): value is number => isIntegerBetween(value, 0)

/** Returns how many students the requested list has on all its pages together. */
export function getStudentCount({
  emptyReason,
  status,
  completed = 0,
  incomplete = 0,
}: ZarvicCompletionResponse): number {
  if (emptyReason) return 0
  return status === 'COMPLETED' ? completed : incomplete
}

/**
 * Call this only for a response with the requested `status`, `page`, `pageSize` and `groupNo`, since these fields
 * aren't checked here.
 */
export const isValidCompletion = (response: ZarvicCompletionResponse) =>
  isHeadValid(response) && areFiltersValid(response) && areCountsValid(response) && areStudentsValid(response)

/** For example `2024-03-05 19:30:00`. */
const DATE_AND_TIME = /^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/

const isHeadValid = ({ classId, updatedAt }: ZarvicCompletionResponse) =>
  isValidId(classId) && DATE_AND_TIME.test(updatedAt)

function areFiltersValid({ days, assignments, groups, groupNo }: ZarvicCompletionResponse): boolean {
  const isOption = ({ id, label, available }: ZarvicCompletionOption) =>
    isNonNegativeInteger(id) && typeof label === 'string' && typeof available === 'boolean'
  const areOptionsValid = [days, assignments, groups].every((options) => isListOf(options, isOption))
  if (!areOptionsValid) return false
  return groupNo === undefined || groups.some(({ id }) => id === groupNo)
}

function areCountsValid(response: ZarvicCompletionResponse): boolean {
  const { emptyReason, days, dayId, assignments, contentId, total, completed, incomplete, completionRate } = response
  if (emptyReason) {
    const isKnownReason = Object.keys(EMPTY_REASON_TITLES).includes(emptyReason)
    return isKnownReason && contentId === undefined && total === undefined && completionRate === undefined
  }
  if (!isAvailableOption(days, dayId) || !isAvailableOption(assignments, contentId)) return false
  if (!isNonNegativeInteger(completed) || !isNonNegativeInteger(incomplete)) return false
  if (total !== completed + incomplete) return false
  // Without students, there is no rate.
  const expectedRate = total > 0 ? Math.round((100 * completed) / total) : undefined
  return completionRate === expectedRate
}

const isAvailableOption = (options: ZarvicCompletionOption[], id?: number) =>
  isValidId(id) && options.some((option) => option.id === id && option.available)

function areStudentsValid(response: ZarvicCompletionResponse): boolean {
  const { members: students, groupNo, page, pageSize } = response
  const isStudent = (student: ZarvicCompletionResponse['members'][number]) => {
    const isInRequestedGroup = groupNo === undefined || student.groupNo === groupNo
    const hasValidFields =
      isValidId(student.id) && typeof student.name === 'string' && isNonNegativeInteger(student.groupNo)
    return hasValidFields && isInRequestedGroup
  }
  const earlierStudentCount = (page - 1) * pageSize
  const remainingStudentCount = Math.max(0, getStudentCount(response) - earlierStudentCount)
  // Every page is full, except for the last one.
  return isListOf(students, isStudent) && students.length === Math.min(pageSize, remainingStudentCount)
}

/** Whether `list` is a list of valid rows with unique ids. */
function isListOf<T extends { id: number }>(list: T[], isValidRow: (row: T) => boolean): boolean {
  const areRowsValid = Array.isArray(list) && list.every((row) => row && isValidRow(row))
  if (!areRowsValid) return false
  const uniqueIds = new Set(list.map(({ id }) => id))
  return uniqueIds.size === list.length
}
