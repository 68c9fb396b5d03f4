/**
 * Checks the server's list of the students who have completed an assignment. If its fields contradict each other, the
 * whole list is rejected, because nobody could tell which of them is right.
 *
 * Fields that the server sends as `null` are `undefined` here, because `http` removes them.
 */

import type { ZarvicCompletionResponse, ZarvicCompletionOption } from '@/apis/records/programmeClass'
import { isIntegerBetween, isValidId } from '@/features/programme/values'
import { EMPTY_REASON_TITLES } from './emptyReasons'
import { getStudentCount } from './studentCount'

/** Matches a time such as `2024-03-05 19:30:00`. */
const DATE_AND_TIME = /^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/

/**
 * Checks the whole response. Call this only if it has the requested `status`, `page`, `pageSize` and `groupNo`, since
 * these fields aren't checked here.
 */
export function isValidCompletion(response: ZarvicCompletionResponse): boolean {
  const { classId, updatedAt, emptyReason } = response
  if (!isValidId(classId) || !DATE_AND_TIME.test(updatedAt)) return false
  if (!areFiltersValid(response) || !areStudentsValid(response)) return false
  if (emptyReason) return isEmptyListValid(response)
  return isSelectionValid(response) && areCountsValid(response)
}

function areFiltersValid({ days, assignments, groups, groupNo }: ZarvicCompletionResponse): boolean {
  const isOption = ({ id, label, available }: ZarvicCompletionOption) =>
    isNonNegativeInteger(id) && typeof label === 'string' && typeof available === 'boolean'
  const areOptionsValid = [days, assignments, groups].every((options) => isListWithUniqueIds(options, isOption))
  if (!areOptionsValid) return false
  return groupNo === undefined || groups.some(({ id }) => id === groupNo)
}

function areStudentsValid(response: ZarvicCompletionResponse): boolean {
  const { members: students, groupNo } = response
  const isStudent = (student: ZarvicCompletionResponse['members'][number]) => {
    const isInRequestedGroup = groupNo === undefined || student.groupNo === groupNo
    const hasValidFields =
      isValidId(student.id) && typeof student.name === 'string' && isNonNegativeInteger(student.groupNo)
    return hasValidFields && isInRequestedGroup
  }
  return isListWithUniqueIds(students, isStudent) && students.length === getExpectedPageLength(response)
}

/** Every page is full, except for the last one. */
function getExpectedPageLength(response: ZarvicCompletionResponse): number {
  const { page, pageSize } = response
  const earlierStudentCount = (page - 1) * pageSize
  const remainingStudentCount = Math.max(0, getStudentCount(response) - earlierStudentCount)
  return Math.min(pageSize, remainingStudentCount)
}

/** Checks a response that says why there is no list. */
function isEmptyListValid({ emptyReason, contentId, total, completionRate }: ZarvicCompletionResponse): boolean {
  const isKnownReason = emptyReason !== undefined && Object.keys(EMPTY_REASON_TITLES).includes(emptyReason)
  return isKnownReason && contentId === undefined && total === undefined && completionRate === undefined
}

/** Whether the list is about a day and an assignment that the user can select. */
const isSelectionValid = ({ days, dayId, assignments, contentId }: ZarvicCompletionResponse) =>
  isAvailableOption(days, dayId) && isAvailableOption(assignments, contentId)

const isAvailableOption = (options: ZarvicCompletionOption[], id?: number) =>
  isValidId(id) && options.some((option) => option.id === id && option.available)

function areCountsValid({ total, completed, incomplete, completionRate }: ZarvicCompletionResponse): boolean {
  if (!isNonNegativeInteger(completed) || !isNonNegativeInteger(incomplete)) return false
  if (total !== completed + incomplete) return false
  // Without students, there is no rate. The server rounds it like `Math.round`.
  const expectedRate = total > 0 ? Math.round((100 * completed) / total) : undefined
  return completionRate === expectedRate
}

const isNonNegativeInteger = (value: unknown): value is number => isIntegerBetween(value, 0)

function isListWithUniqueIds<T extends { id: number }>(list: T[], isValidRow: (row: T) => boolean): boolean {
  const areRowsValid = Array.isArray(list) && list.every((row) => row && isValidRow(row))
  if (!areRowsValid) return false
  const uniqueIds = new Set(list.map(({ id }) => id))
  return uniqueIds.size === list.length
}
