import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { getZarvicCourseList } from '@/apis/lessons'
import { CAMP_ERROR } from '@/apis/records/camps'
import { completeCampLesson } from '@/apis/reports'
import { useCamp } from '@/pages/home/zarvicTrainingList/useCamp'
import { reportFinishedCampLesson, retryCampLessonReport } from '@/services/campLessons'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/reports', () => ({ completeCampLesson: vi.fn() }))
vi.mock('@/apis/lessons', () => ({ getZarvicCourseList: vi.fn() }))

const openCamp = () => runInPage(useCamp, { query: { id: 1 } })

beforeEach(() => {
  vi.resetAllMocks()
  vi.useFakeTimers({ shouldAdvanceTime: true })
})
afterEach(() => {
  vi.useRealTimers()
})

test('reloads a changed list three times, and then leaves further attempts to the user', async () => {
  vi.mocked(getZarvicCourseList).mockImplementation(async () => {
    throw new RequestError('有调整', 'rejected', { code: CAMP_ERROR.LESSON_CHANGED })
  })
  const { request, isOutdated } = await openCamp()
  await advanceTime(20_000)
  expect(getZarvicCourseList).toHaveBeenCalledTimes(1 + 3)
  expect(isOutdated.value).toBe(true)

  vi.mocked(getZarvicCourseList).mockResolvedValue({})
  await request.reload()
  await vi.waitFor(() => expect(isOutdated.value).toBe(false))
})

test('repeats a lost report of a finished lesson before it loads the list', async () => {
  const report = { courseId: 7 }
  vi.mocked(completeCampLesson).mockRejectedValueOnce(new RequestError('网络异常', 'responseLost'))
  await expect(reportFinishedCampLesson(report.courseId)).rejects.toThrow()
  expect(vi.mocked(completeCampLesson).mock.calls).toEqual([[report]])

  vi.mocked(getZarvicCourseList).mockResolvedValue({})
  const { request } = await openCamp()
  await vi.waitFor(() => expect(request.data.value).toEqual({}))
  await request.reload()
  expect(vi.mocked(completeCampLesson).mock.calls).toEqual([[report], [report]])
  const [, repeatedReportOrder] = vi.mocked(completeCampLesson).mock.invocationCallOrder
  const [firstListOrder] = vi.mocked(getZarvicCourseList).mock.invocationCallOrder
  expect(repeatedReportOrder).toBeLessThan(firstListOrder)
})

test('repeats the report of the last lesson, even if an earlier one is confirmed later', async () => {
  const [FIRST_LESSON, SECOND_LESSON] = [7, 8]
  let confirmFirstLesson = () => {}
  vi.mocked(completeCampLesson)
    .mockReturnValueOnce(new Promise<void>((resolve) => (confirmFirstLesson = resolve)))
    .mockRejectedValueOnce(new RequestError('网络异常', 'responseLost'))
  const firstReport = reportFinishedCampLesson(FIRST_LESSON)
  await expect(reportFinishedCampLesson(SECOND_LESSON)).rejects.toThrow()
  confirmFirstLesson()
  await firstReport

  vi.mocked(completeCampLesson).mockClear()
  await retryCampLessonReport()
  expect(vi.mocked(completeCampLesson).mock.calls).toEqual([[{ courseId: SECOND_LESSON }]])
})
