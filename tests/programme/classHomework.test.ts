/** Tests the list of the class's homework below a lesson. */

import { expect, test, vi } from 'vitest'
import { courseHomeworkList } from '@/apis/programme'
import { useClassHomework } from '@/features/programme/homework/useClassHomework'
import { waitForPromises } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { createContent } from './contentFactory'

vi.mock('@/apis/programme')

test.each([
  { response: { total: 1, homeworkDetailList: [{ id: 5 }] }, listLength: 1 },
  { response: { homeworkDetailList: [] }, listLength: 0 },
  // The page shows no length then. It must not say 0 above a list that isn't empty.
  { response: { total: 0, homeworkDetailList: [{ id: 5 }] }, listLength: undefined },
])(
  'the length of the list of homework is $listLength after the response $response',
  async ({ response, listLength }) => {
    vi.mocked(courseHomeworkList).mockResolvedValue({ ...response, featuredTotal: 1 })
    const homework = await runInPage(() => useClassHomework(createContent(), { activityId: 7, studentId: 9 }))
    await waitForPromises()
    expect(homework.listLength.value).toBe(listLength)
  },
)
