/**
 * Loads the list of the students who have completed an assignment of the class programme (called Zarvic), or of those
 * who haven't. The server sends the list in pages.
 */

import { zarvicCompletion } from '@/apis/programme'
import type { AssignmentFilter } from '@/apis/records/programmeClass'
import { displayClassName } from '@/features/programme/display'
import { INVALID_REQUEST, ZarvicError } from '@/features/programme/errors'
import { sendValidatedRequest } from '@/features/programme/validatedRequest'
import { isIntegerBetween } from '@/features/programme/values'
import { getStudentCount } from './studentCount'
import { isValidCompletion } from './validation'

export interface CompletionFilters {
  /** The learning day. If this is missing, the server selects one. */
  dayId?: number
  /** The assignment. If this is missing, the server selects one of the day. */
  contentId?: number
  /** If this is missing, the list contains all groups. The number 0 stands for the students without a group. */
  groupNo?: number
  /** Which students the list contains. By default, these are the ones who haven't completed the assignment. */
  status?: AssignmentFilter
}
type CompletionRequest = CompletionFilters & { activityId: number; page?: number; pageSize?: number }

// The server rejects higher numbers.
const MAX_PAGE = 100_000
const MAX_PAGE_SIZE = 50

const DEFAULT_PAGE_SIZE = 20

/** Loads one page of the list. */
export async function loadCompletionPage({
  activityId,
  dayId,
  contentId,
  groupNo,
  status = 'INCOMPLETE',
  page = 1,
  pageSize = DEFAULT_PAGE_SIZE,
}: CompletionRequest) {
  const isGroupValid = groupNo === undefined || isIntegerBetween(groupNo, 0)
  const isPageValid = isIntegerBetween(page, 1, MAX_PAGE) && isIntegerBetween(pageSize, 1, MAX_PAGE_SIZE)
  if (!isGroupValid || !isPageValid) throw new ZarvicError(INVALID_REQUEST)

  // `sendValidatedRequest` rejects ids that are `undefined`, so those that the server should select are left out.
  const ids: Record<string, number> = { activityId }
  if (dayId !== undefined) ids.dayId = dayId
  if (contentId !== undefined) ids.contentId = contentId
  const otherFields = { status, page, pageSize, groupNo }
  const response = await sendValidatedRequest(zarvicCompletion, {
    ids,
    extraFields: otherFields,
    // The response has to repeat all fields of the request.
    expectedFields: { ...ids, ...otherFields },
    isValidResponse: isValidCompletion,
    invalidResponseCode: 'ZV_COMPLETION_RESPONSE_INVALID',
  })
  return {
    ...response,
    className: displayClassName(response.className),
    members: response.members.map((student) => ({
      ...student,
      groupName: student.groupName ?? getDefaultGroupName(student.groupNo),
    })),
  }
}

const getDefaultGroupName = (groupNo: number) => (groupNo === 0 ? '未分组' : `${groupNo}组`)

type CompletionPage = Awaited<ReturnType<typeof loadCompletionPage>>

/** The pages that have been loaded so far, joined into one. `page` is the number of the last one. */
export type CompletionList = CompletionPage

/** Returns the filters of a loaded list, including those that the server has selected. */
export const getFilters = ({ dayId, contentId, groupNo, status }: CompletionList) => ({
  dayId,
  contentId,
  groupNo,
  status,
})

export const hasMorePages = (list: CompletionList) => list.members.length < getStudentCount(list)

/** Loads the first pages as one list. If the list changes in the meantime, resolves with the first page only. */
export async function loadPages(request: Omit<CompletionRequest, 'page'>, pageCount: number): Promise<CompletionList> {
  let list = await loadCompletionPage(request)
  while (list.page < pageCount && hasMorePages(list)) {
    const extendedList = await loadExtendedList(list)
    if (!extendedList) return loadCompletionPage(request)
    list = extendedList
  }
  return list
}

/** If one of these fields changes between two pages, the pages belong to different lists. */
const FIELDS_THAT_MUST_MATCH = [
  'classId',
  'dayId',
  'contentId',
  'groupNo',
  'status',
  'total',
  'completed',
  'incomplete',
] as const

/**
 * Loads the next page, and returns a list that also contains its students. Resolves with `undefined` if the list has
 * changed on the server since the earlier pages were loaded.
 */
export async function loadExtendedList(list: CompletionList): Promise<CompletionList | undefined> {
  const { activityId, page, pageSize, members: students } = list
  const nextPage = await loadCompletionPage({ activityId, ...getFilters(list), page: page + 1, pageSize })
  const hasListChanged = FIELDS_THAT_MUST_MATCH.some((field) => nextPage[field] !== list[field])
  // If a student has moved from one page to the next, the order has changed, and another student may be missing.
  const hasRepeatedStudent = nextPage.members.some(({ id }) => students.some((student) => student.id === id))
  if (hasListChanged || hasRepeatedStudent) return undefined
  return {
    ...list,
    page: nextPage.page,
    updatedAt: nextPage.updatedAt,
    members: [...students, ...nextPage.members],
  }
}

// The platform's name for this function.
export { loadCompletionPage as getZarvicCompletion }
