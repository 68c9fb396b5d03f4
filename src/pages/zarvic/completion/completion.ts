import { zarvicCompletion } from '@/apis/practice'
import type { CompletionAnswer, CompletionList, ZarvicCompletionOption } from '@/apis/records/programme'
import { displayClassName } from '@/features/programme/display'
import { askChecked } from '@/features/programme/service'
import { validStudentId } from '@/features/programme/values'

/** What is left out, the server chooses: the day, its assignment, all groups. */
export interface ZarvicCompletionFilters {
  dayId?: number
  contentId?: number
  groupNo?: number
  status?: CompletionList
}
type Request = ZarvicCompletionFilters & { activityId: number; page?: number; pageSize?: number }

export const EMPTY_TITLES = {
  NOT_OPEN: '作业尚未开放',
  NO_DAY: '本期暂无学习安排',
  NO_ASSIGNMENT: '这一天暂无可统计作业',
}

const within = (value: unknown, least: number, most = Infinity): value is number =>
  Number.isInteger(value) && Number(value) >= least && Number(value) <= most

const isListOf = <T extends { id: number }>(list: T[], fits: (row: T) => boolean) =>
  Array.isArray(list) && list.every((row) => row && fits(row)) && new Set(list.map(({ id }) => id)).size === list.length

const isOption = ({ id, label, available }: ZarvicCompletionOption) =>
  within(id, 0) && typeof label === 'string' && typeof available === 'boolean'

const offers = (options: ZarvicCompletionOption[], id?: number) =>
  validStudentId(id) && options.some((one) => one.id === id && one.available)

function addsUp({ emptyReason, days, dayId, assignments, contentId, ...counts }: CompletionAnswer): boolean {
  const { total, completed, incomplete, completionRate } = counts
  if (emptyReason)
    return (
      Object.keys(EMPTY_TITLES).includes(emptyReason) &&
      [contentId, total, completionRate].every((one) => one === undefined)
    )
  if (!offers(days, dayId) || !offers(assignments, contentId)) return false
  if (!within(completed, 0) || !within(incomplete, 0) || total !== completed + incomplete) return false
  return completionRate === (total ? Math.round((100 * completed) / total) : undefined)
}

/** How many students the asked list holds in all. */
const lengthOf = ({ emptyReason, status, completed = 0, incomplete = 0 }: CompletionAnswer) =>
  emptyReason ? 0 : status === 'COMPLETED' ? completed : incomplete

function isSound(answer: CompletionAnswer): boolean {
  const { classId, updatedAt, days, assignments, groups, groupNo, members, page, pageSize } = answer
  const inGroup = (number: number) => groupNo === undefined || number === groupNo
  return (
    validStudentId(classId) &&
    /^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(updatedAt) &&
    [days, assignments, groups].every((list) => isListOf(list, isOption)) &&
    addsUp(answer) &&
    (groupNo === undefined || groups.some(({ id }) => id === groupNo)) &&
    isListOf(
      members,
      (one) => validStudentId(one.id) && typeof one.name === 'string' && within(one.groupNo, 0) && inGroup(one.groupNo),
    ) &&
    members.length === Math.max(0, Math.min(pageSize, lengthOf(answer) - (page - 1) * pageSize))
  )
}

export async function getZarvicCompletion(request: Request) {
  const { activityId, dayId, contentId, groupNo, status = 'INCOMPLETE', page = 1, pageSize = 20 } = request
  const ids = { activityId, ...(dayId !== undefined && { dayId }), ...(contentId !== undefined && { contentId }) }
  const more = { status, page, pageSize, groupNo }
  const answer = await askChecked(zarvicCompletion, {
    ids,
    more,
    valid: (groupNo === undefined || within(groupNo, 0)) && within(page, 1, 100_000) && within(pageSize, 1, 50),
    echo: { ...ids, ...more },
    shaped: isSound,
    invalid: 'ZV_COMPLETION_RESPONSE_INVALID',
  })
  return {
    ...answer,
    className: displayClassName(answer.className),
    members: answer.members.map((one) => ({
      ...one,
      groupName: one.groupName ?? (one.groupNo ? `${one.groupNo}组` : '未分组'),
    })),
  }
}
type Completion = Awaited<ReturnType<typeof getZarvicCompletion>>

export const filtersOf = ({ dayId, contentId, groupNo, status }: Completion) => ({ dayId, contentId, groupNo, status })
export const hasMore = (held: Completion) => held.members.length < lengthOf(held)

const SAME = ['classId', 'dayId', 'contentId', 'groupNo', 'status', 'total', 'completed', 'incomplete'] as const

/** `held` with its next page behind it; nothing where the list has changed meanwhile. */
export async function withNextPage(held: Completion): Promise<Completion | undefined> {
  const next = await getZarvicCompletion({ activityId: held.activityId, ...filtersOf(held), page: held.page + 1 })
  const repeats = next.members.some(({ id }) => held.members.some((one) => one.id === id))
  if (repeats || SAME.some((key) => next[key] !== held[key])) return undefined
  return { ...held, page: next.page, updatedAt: next.updatedAt, members: [...held.members, ...next.members] }
}

/** So many pages in one; only the first where they disagree. */
export async function loadPages(request: Request, pages: number): Promise<Completion> {
  let held = await getZarvicCompletion(request)
  while (held.page < pages && hasMore(held)) {
    const longer = await withNextPage(held)
    if (!longer) return getZarvicCompletion(request)
    held = longer
  }
  return held
}
