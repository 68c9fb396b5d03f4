import { expect, test, vi } from 'vitest'
import { zarvicCompletion } from '@/apis/programme'
import { getZarvicCompletion } from '@/pages/zarvic/completion/completion'

vi.mock('@/apis/programme', () => ({ zarvicCompletion: vi.fn() }))

const OPTIONS = [{ id: 1, label: '一', available: true }]
/** The statistics of a class of eight, in which one student has completed the assignment. */
const VALID_RESPONSE = {
  activityId: 1,
  classId: 1,
  status: 'COMPLETED',
  page: 1,
  pageSize: 20,
  updatedAt: '2024-05-01 09:30:00',
  days: OPTIONS,
  assignments: OPTIONS,
  groups: OPTIONS,
  dayId: 1,
  contentId: 1,
  total: 8,
  completed: 1,
  incomplete: 7,
  completionRate: 13,
  members: [{ id: 5, name: '安安', groupNo: 0 }],
}

function loadCompletion(changedFields: object = {}) {
  const response = { ...VALID_RESPONSE, ...changedFields }
  vi.mocked(zarvicCompletion).mockResolvedValue(response as never)
  return getZarvicCompletion({ activityId: 1, status: 'COMPLETED' })
}

test('a student without a group is listed as such', async () => {
  const { members } = await loadCompletion()
  expect(members[0].groupName).toBe('未分组')
})

test.each([
  { reason: 'a rate that differs from the counts', changedFields: { completionRate: 12 } },
  { reason: 'fewer students than it has counted', changedFields: { members: [] } },
  { reason: 'counts that differ from the total', changedFields: { total: 9 } },
  { reason: 'both an assignment and a reason why there is none', changedFields: { emptyReason: 'NO_DAY' } },
  { reason: 'a group that was not requested', changedFields: { groupNo: 1 } },
])('a response is invalid if it has $reason', async ({ changedFields }) => {
  await expect(loadCompletion(changedFields)).rejects.toMatchObject({ msg: 'ZV_COMPLETION_RESPONSE_INVALID' })
})
