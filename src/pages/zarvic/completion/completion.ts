import { zarvicCompletion } from '@/apis/practice'
import type { CompletionResponse, CompletionList, ZarvicCompletionOption } from '@/apis/records/programme'
import { displayClassName } from '@/features/programme/display'
import { ZarvicError } from '@/features/programme/errors'
import { sendValidatedRequest } from '@/features/programme/validatedRequest'
import { validStudentId } from '@/features/programme/values'

/** The server chooses a day and an assignment if none is given. Without a group, it lists all groups. */
export interface ZarvicCompletionFilters {
  dayId?: number
  contentId?: number
  groupNo?: number
  status?: CompletionList
}
type CompletionRequest = ZarvicCompletionFilters & { activityId: number; page?: number; pageSize?: number }

export const EMPTY_TITLES = {
  NOT_OPEN: '作业尚未开放',
  NO_DAY: '本期暂无学习安排',
  NO_ASSIGNMENT: '这一天暂无可统计作业',
}

/** Loads one page of the students who have completed an assignment, or of those who haven't. */
export async function getZarvicCompletion(request: CompletionRequest) {
  const { activityId, dayId, contentId, groupNo, status = 'INCOMPLETE', page = 1, pageSize = 20 } = request
  const ids = { activityId, ...(dayId !== undefined && { dayId }), ...(contentId !== undefined && { contentId }) }
  const extraFields = { status, page, pageSize, groupNo }
  const isGroupValid = groupNo === undefined || isIntegerBetween(groupNo, 0)
  const isPageValid = isIntegerBetween(page, 1, 100_000) && isIntegerBetween(pageSize, 1, 50)
  if (!isGroupValid || !isPageValid) throw new ZarvicError('ZV_REQUEST_INVALID')
  const response = await sendValidatedRequest(zarvicCompletion, {
    ids,
    extraFields,
    echoedFields: { ...ids, ...extraFields },
    isValidResponse,
    invalidResponseCode: 'ZV_COMPLETION_RESPONSE_INVALID',
  })
  return {
    ...response,
    className: displayClassName(response.className),
    members: response.members.map((member) => ({
      ...member,
      groupName: member.groupName ?? (member.groupNo ? `${member.groupNo}组` : '未分组'),
    })),
  }
}
type Completion = Awaited<ReturnType<typeof getZarvicCompletion>>

export const getFilters = ({ dayId, contentId, groupNo, status }: Completion) => ({ dayId, contentId, groupNo, status })
export const hasMorePages = (completion: Completion) => completion.members.length < getListLength(completion)

/** Loads several pages as one. If the list changes meanwhile, only its first page is loaded. */
export async function loadPages(request: CompletionRequest, pageCount: number): Promise<Completion> {
  let completion = await getZarvicCompletion(request)
  while (completion.page < pageCount && hasMorePages(completion)) {
    const extended = await appendNextPage(completion)
    if (!extended) return getZarvicCompletion(request)
    completion = extended
  }
  return completion
}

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
 * Loads the next page and adds its members. Resolves with `undefined` if the list has changed since the earlier pages.
 */
export async function appendNextPage(completion: Completion): Promise<Completion | undefined> {
  const { activityId, page, members } = completion
  const nextPage = await getZarvicCompletion({ activityId, ...getFilters(completion), page: page + 1 })
  const hasChanged = FIELDS_OF_ALL_PAGES.some((field) => nextPage[field] !== completion[field])
  const repeatsMember = nextPage.members.some(({ id }) => members.some((member) => member.id === id))
  if (hasChanged || repeatsMember) return undefined
  return {
    ...completion,
    page: nextPage.page,
    updatedAt: nextPage.updatedAt,
    members: [...members, ...nextPage.members],
  }
}

/** How many students the requested list contains on all its pages. */
function getListLength({ emptyReason, status, completed = 0, incomplete = 0 }: CompletionResponse): number {
  if (emptyReason) return 0
  return status === 'COMPLETED' ? completed : incomplete
}

const DATE_AND_TIME = /^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/

function isValidResponse(response: CompletionResponse): boolean {
  const { classId, updatedAt, days, assignments, groups, groupNo, members, page, pageSize } = response
  const isMember = (member: CompletionResponse['members'][number]) =>
    validStudentId(member.id) &&
    typeof member.name === 'string' &&
    isIntegerBetween(member.groupNo, 0) &&
    (groupNo === undefined || member.groupNo === groupNo)
  const remainingLength = Math.max(0, getListLength(response) - (page - 1) * pageSize)
  return (
    validStudentId(classId) &&
    DATE_AND_TIME.test(updatedAt) &&
    [days, assignments, groups].every((options) => isListOf(options, isOption)) &&
    areCountsValid(response) &&
    (groupNo === undefined || groups.some(({ id }) => id === groupNo)) &&
    isListOf(members, isMember) &&
    members.length === Math.min(pageSize, remainingLength)
  )
}

function areCountsValid(response: CompletionResponse): boolean {
  const { emptyReason, days, dayId, assignments, contentId, total, completed, incomplete, completionRate } = response
  if (emptyReason) {
    const isKnownReason = Object.keys(EMPTY_TITLES).includes(emptyReason)
    return isKnownReason && contentId === undefined && total === undefined && completionRate === undefined
  }
  if (!isAvailable(days, dayId) || !isAvailable(assignments, contentId)) return false
  if (!isIntegerBetween(completed, 0) || !isIntegerBetween(incomplete, 0)) return false
  if (total !== completed + incomplete) return false
  return completionRate === (total ? Math.round((100 * completed) / total) : undefined)
}

const isAvailable = (options: ZarvicCompletionOption[], id?: number) =>
  validStudentId(id) && options.some((option) => option.id === id && option.available)

const isOption = ({ id, label, available }: ZarvicCompletionOption) =>
  isIntegerBetween(id, 0) && typeof label === 'string' && typeof available === 'boolean'

/** Whether `list` is a list of valid rows, no two of which have the same id. */
function isListOf<T extends { id: number }>(list: T[], isValidRow: (row: T) => boolean): boolean {
  if (!Array.isArray(list) || !list.every((row) => row && isValidRow(row))) return false
  const uniqueIds = new Set(list.map(({ id }) => id))
  return uniqueIds.size === list.length
}

const isIntegerBetween = (value: unknown, min: number, max = Infinity): value is number =>
  Number.isInteger(value) && Number(value) >= min && Number(value) <= max
