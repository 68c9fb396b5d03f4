/** The list in which class officers see who has completed an assignment. */

import { expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { zarvicCompletion } from '@/apis/programme'
import { loadCompletionPage } from '@/pages/zarvic/completion/completion'
import { useCompletion } from '@/pages/zarvic/completion/useCompletion'
import { useNextPages } from '@/pages/zarvic/completion/useNextPages'
import { waitForPromises } from '../support/clock'
import { runInPage } from '../support/runInPage'

// Vitest moves this call above the imports, so the completion code also gets the mock.
vi.mock('@/apis/programme', () => ({ zarvicCompletion: vi.fn() }))

/**
 * One list serves as days, assignments and groups. `dayId` and `contentId` below refer to its id
 * 1.
 */
const FILTER_OPTIONS = [{ id: 1, label: '一', available: true }]
const STUDENT = { id: 5, name: '安安', groupNo: 0 }

/** A class of eight, in which one student has completed the assignment. */
const VALID_RESPONSE = {
  activityId: 1,
  classId: 1,
  status: 'COMPLETED',
  page: 1,
  pageSize: 20,
  updatedAt: '2024-05-01 09:30:00',
  days: FILTER_OPTIONS,
  assignments: FILTER_OPTIONS,
  groups: FILTER_OPTIONS,
  dayId: 1,
  contentId: 1,
  total: 8,
  completed: 1,
  incomplete: 7,
  completionRate: 13, // 1 of 8 is 12.5 %, which is rounded up.
  members: [STUDENT],
}

/** Loads the list from a response, which is `VALID_RESPONSE` apart from the changed fields. */
function loadFromResponse(changedFields: object) {
  const response = { ...VALID_RESPONSE, ...changedFields }
  vi.mocked(zarvicCompletion).mockResolvedValue(response as Awaited<ReturnType<typeof zarvicCompletion>>)
  return loadCompletionPage({ activityId: 1, status: 'COMPLETED' })
}

test('a student without a group is listed as ungrouped', async () => {
  const { members } = await loadFromResponse({ members: [{ ...STUDENT, groupNo: 0 }] })
  expect(members[0].groupName).toBe('未分组')
})

// Each case breaks one rule. For example, 1 completed and 6 incomplete make 7, not 8. In the last
// case the student is in group 1 as well, so the only thing wrong is that the request named no
// group.
test.each([
  { reason: 'a rate that differs from the counts', changedFields: { completionRate: 12 } },
  { reason: 'fewer students than it has counted', changedFields: { members: [] } },
  { reason: 'counts that differ from the total', changedFields: { incomplete: 6 } },
  { reason: 'both an assignment and a reason why there is none', changedFields: { emptyReason: 'NO_DAY' } },
  {
    reason: 'a group that was not requested',
    changedFields: { groupNo: 1, members: [{ ...STUDENT, groupNo: 1 }] },
  },
])('a response is invalid if it has $reason', async ({ changedFields }) => {
  await expect(loadFromResponse(changedFields)).rejects.toMatchObject({ msg: 'ZV_COMPLETION_RESPONSE_INVALID' })
})

test('a reload after a failed refresh loads all pages that are still on screen', async () => {
  const STUDENT_COUNT = VALID_RESPONSE.pageSize + 1 // Enough for two pages.
  const students = Array.from({ length: STUDENT_COUNT }, (_, index) => ({ ...STUDENT, id: index + 1 }))
  // Plays a server with 21 students: page 1 holds the first 20 and page 2 the last one. The slices
  // contain the objects of `students` themselves, so a name changed later appears in the next
  // response.
  vi.mocked(zarvicCompletion).mockImplementation(async (request) => {
    const { page, pageSize } = request as { page: number; pageSize: number }
    // Nobody has completed the assignment, so the 21 incomplete students match the rows of both
    // pages together, and the rate is 0.
    const counts = { total: STUDENT_COUNT, completed: 0, incomplete: STUDENT_COUNT, completionRate: 0 }
    const members = students.slice((page - 1) * pageSize, page * pageSize)
    return { ...VALID_RESPONSE, ...counts, status: 'INCOMPLETE', page, pageSize, members }
  })
  // Both composables work on the same state, so the pages that one adds are part of the list that
  // the other reloads.
  const { completionList, loadNextPage, refresh, reloadInBackground } = await runInPage(() => {
    const state = useCompletion({ activityId: '1' })
    return { ...state, ...useNextPages(state) }
  })
  // The first page loads without a call from the test. It has to be there before the next one can
  // follow it.
  await waitForPromises()
  await loadNextPage()
  expect(completionList.value?.members).toHaveLength(STUDENT_COUNT)

  // Only the refresh fails. Later requests get the implementation above again.
  vi.mocked(zarvicCompletion).mockRejectedValueOnce(new RequestError('网络异常，请稍后再试!'))
  await refresh()
  // The name changes after the failed refresh, so the new one shows that the reload has fetched
  // fresh data.
  students[0].name = '新名字'
  await reloadInBackground()
  // A reload of the first page alone would leave 20 students. All 21 are expected, although a
  // failed refresh came after page 2 was loaded.
  expect(completionList.value?.members).toHaveLength(STUDENT_COUNT)
  expect(completionList.value?.members[0].name).toBe('新名字')
})
