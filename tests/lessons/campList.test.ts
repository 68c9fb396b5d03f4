/** Tests how the app loads the lessons of a training camp, and how it reports finished ones. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getZarvicCourseList } from '@/apis/camps'
import { RequestError } from '@/apis/http'
import { CAMP_ERROR } from '@/apis/records/camps'
import { completeCampLesson } from '@/apis/reports'
import { useCamp } from '@/pages/home/zarvicTrainingList/useCamp'
import { storage } from '@/platform/storage'
import { reportFinishedCampLesson, retryCampLessonReport } from '@/services/campLessons'
import { advanceTime } from '../support/clock'
import { createDeferred } from '../support/deferred'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/reports', () => ({ completeCampLesson: vi.fn() }))
vi.mock('@/apis/camps', () => ({ getZarvicCourseList: vi.fn() }))

const LESSON_ID = 7
const NEXT_LESSON_ID = 8

const openCamp = () => runInPage(useCamp, { query: { id: 1 } })

beforeEach(() => {
  vi.resetAllMocks()
  storage.clear() // Removes the reports that an earlier test has left to be sent again.
  vi.useFakeTimers({ shouldAdvanceTime: true }) // The time also advances by itself, because navigation takes time.
})
afterEach(() => {
  vi.useRealTimers()
})

test('if the server says that a lesson has changed, the app reloads the list three times, and then the user can try again', async () => {
  // Each request needs an error of its own: the page doesn't react if `request.error` stays the same object.
  vi.mocked(getZarvicCourseList).mockImplementation(async () => {
    throw new RequestError('有调整', 'rejected', { code: CAMP_ERROR.LESSON_CHANGED })
  })
  const { request, isOutdated } = await openCamp()
  await advanceTime(20_000) // Far longer than three attempts take.
  expect(getZarvicCourseList).toHaveBeenCalledTimes(4) // Once at first, and then three times again.
  expect(isOutdated.value).toBe(true)

  vi.mocked(getZarvicCourseList).mockResolvedValue({})
  await request.reload()
  await vi.waitFor(() => expect(isOutdated.value).toBe(false))
})

test('a lost report of a finished lesson is sent again, once, before the list is loaded', async () => {
  vi.mocked(completeCampLesson).mockRejectedValueOnce(new RequestError('网络异常', 'responseLost'))
  await expect(reportFinishedCampLesson(LESSON_ID)).rejects.toThrow()

  const requests: string[] = []
  vi.mocked(completeCampLesson).mockImplementation(async (fields) => {
    requests.push(`report ${fields?.courseId}`)
  })
  vi.mocked(getZarvicCourseList).mockImplementation(async () => {
    requests.push('list')
    return {}
  })
  const { request } = await openCamp()
  await vi.waitFor(() => expect(request.data.value).toEqual({}))
  await request.reload()
  expect(requests).toEqual([`report ${LESSON_ID}`, 'list', 'list'])
})

test('a lost report is sent again, even if the server confirms the report of an earlier lesson meanwhile', async () => {
  const firstResponse = createDeferred()
  vi.mocked(completeCampLesson)
    .mockReturnValueOnce(firstResponse.promise)
    .mockRejectedValueOnce(new RequestError('网络异常', 'responseLost'))
  const firstReport = reportFinishedCampLesson(LESSON_ID)
  await expect(reportFinishedCampLesson(NEXT_LESSON_ID)).rejects.toThrow()
  firstResponse.resolve()
  await firstReport

  vi.mocked(completeCampLesson).mockClear()
  await retryCampLessonReport()
  expect(completeCampLesson).toHaveBeenCalledExactlyOnceWith({ courseId: NEXT_LESSON_ID })
})
