import { zarvicCompletion } from '@/apis/programme'
import type { CompletionFilter } from '@/apis/records/programme'
import { displayClassName } from '@/features/programme/display'
import { ZarvicError } from '@/features/programme/errors'
import { sendValidatedRequest } from '@/features/programme/validatedRequest'
import { isIntegerBetween } from '@/features/programme/values'
import { getListLength, isValidCompletion } from './validation'

/** Loads which students of a class have completed an assignment. The server sends the list in pages. */

/**
 * If a field is missing, the server selects a day and an assignment by itself, and lists the students of all groups.
 */
export interface ZarvicCompletionFilters {
  dayId?: number
  contentId?: number
  groupNo?: number
  /** Whether to list the students who have completed the assignment, or those who haven't. */
  status?: CompletionFilter
}
type CompletionRequest = ZarvicCompletionFilters & { activityId: number; page?: number; pageSize?: number }

/** Loads one page of the list. */
export async function getZarvicCompletion(request: CompletionRequest) {
  const { activityId, dayId, contentId, groupNo, status = 'INCOMPLETE', page = 1, pageSize = 20 } = request
  const isGroupValid = groupNo === undefined || isIntegerBetween(groupNo, 0)
  const isPageValid = isIntegerBetween(page, 1, 100_000) && isIntegerBetween(pageSize, 1, 50)
  if (!isGroupValid || !isPageValid) throw new ZarvicError('ZV_REQUEST_INVALID')

  const ids: Record<string, number> = { activityId }
  if (dayId !== undefined) ids.dayId = dayId
  if (contentId !== undefined) ids.contentId = contentId
  const extraFields = { status, page, pageSize, groupNo }
  const response = await sendValidatedRequest(zarvicCompletion, {
    ids,
    extraFields,
    expectedFields: { ...ids, ...extraFields },
    isValidResponse: isValidCompletion,
    invalidResponseCode: 'ZV_COMPLETION_RESPONSE_INVALID',
  })
  return {
    ...response,
    className: displayClassName(response.className),
    members: response.members.map((student) => ({
      ...student,
      groupName: student.groupName ?? (student.groupNo ? `${student.groupNo}组` : '未分组'),
    })),
  }
}
type Completion = Awaited<ReturnType<typeof getZarvicCompletion>>

/** Returns the filters of a loaded list, including those that the server has selected. */
export const getFilters = ({ dayId, contentId, groupNo, status }: Completion) => ({ dayId, contentId, groupNo, status })

export const hasMorePages = (completion: Completion) => completion.members.length < getListLength(completion)

/** Loads several pages as one. If the list changes in the meantime, resolves with the first page only. */
export async function loadPages(request: CompletionRequest, pageCount: number): Promise<Completion> {
  let completion = await getZarvicCompletion(request)
  while (completion.page < pageCount && hasMorePages(completion)) {
    const extendedCompletion = await appendNextPage(completion)
    if (!extendedCompletion) return getZarvicCompletion(request)
    completion = extendedCompletion
  }
  return completion
}

/** If one of these fields changes between two pages, the pages belong to different lists. */
const FIELDS_OF_ALL_PAGES = [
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
 * Loads the next page and adds its students. Resolves with `undefined` if the list has changed since the earlier pages.
 */
export async function appendNextPage(completion: Completion): Promise<Completion | undefined> {
  const { activityId, page, members: students } = completion
  const nextPage = await getZarvicCompletion({ activityId, ...getFilters(completion), page: page + 1 })
  const hasListChanged = FIELDS_OF_ALL_PAGES.some((field) => nextPage[field] !== completion[field])
  const repeatsStudent = nextPage.members.some(({ id }) => students.some((student) => student.id === id))
  if (hasListChanged || repeatsStudent) return undefined
  return {
    ...completion,
    page: nextPage.page,
    updatedAt: nextPage.updatedAt,
    members: [...students, ...nextPage.members],
  }
}
