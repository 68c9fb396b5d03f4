/** Tests how the app reports how long the user has watched the video of a course. */

import { beforeEach, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import type { CourseRecord } from '@/apis/records/lessons'
import { reportCourseProgress } from '@/apis/reports'
import { relaunch } from '@/navigation'
import { useWatchTimeReport } from '@/pages/home/courseDetail/useWatchTimeReport'
import { runInPage } from '../support/runInPage'

// The mock has no default answer here. `beforeEach` sets one, and single tests replace it.
vi.mock('@/apis/reports', () => ({ reportCourseProgress: vi.fn() }))

/** In seconds. */
const VIDEO_DURATION = 300
/**
 * The tests change single fields of this course or none, so a report that fails to appear can be
 * traced to one condition.
 */
const FREE_COURSE: CourseRecord = {
  courseId: 7,
  columnId: 3,
  writerId: 1,
  courseTitle: '',
  courseBeFree: true,
  videoDuration: VIDEO_DURATION,
}
const PAID_COURSE = { ...FREE_COURSE, courseBeFree: false }

/** The `type` of a report about a video. */
const VIDEO_REPORT_TYPE = 2

/**
 * The composable takes functions, not values, for the course and the visibility. Both defaults
 * describe a case in which a report is sent.
 */
const openCourse = ({ course = FREE_COURSE, isVideoVisible = true } = {}) =>
  runInPage(() =>
    useWatchTimeReport(
      () => course,
      () => isVideoVisible,
    ),
  )
/**
 * Opening the home tab this way closes the page of the course, which triggers the report.
 */
const closePage = () => relaunch('pages/index/Index')

beforeEach(() => {
  // The reset clears the counted calls as well as a rejection set by an earlier test. By default,
  // a report succeeds.
  vi.mocked(reportCourseProgress).mockReset().mockResolvedValue(null)
})

test.each([
  { name: 'part of the video', watched: 60, report: { studyTime: 60, fullStudy: 0 } },
  // The position of the video is in whole seconds, so it may stay one below the duration.
  { name: 'the whole video', watched: VIDEO_DURATION - 1, report: { studyTime: VIDEO_DURATION, fullStudy: 1 } },
])('when the page closes, the app reports that the user has watched $name', async ({ watched, report }) => {
  const { videoPosition } = await openCourse()
  // A position of 299 of 300 seconds counts as the whole video and is reported as 300, with
  // `fullStudy` 1. A position of 60 is reported unchanged.
  videoPosition.value = watched
  await closePage()
  expect(reportCourseProgress).toHaveBeenCalledExactlyOnceWith(
    { courseId: FREE_COURSE.courseId, columnId: FREE_COURSE.columnId, type: VIDEO_REPORT_TYPE, ...report },
    { ignoreToast: true }, // The user has left the page, so they needn't know if the report fails.
  )
})

// 59 seconds is just below the limit, since 60 are reported in the test above. The other two cases
// use 120 seconds, so that only the hidden video or the price can be the reason.
test.each([
  { name: 'a video that was watched for less than a minute', watched: 59, course: FREE_COURSE, isVideoVisible: true },
  { name: 'a video that a popup hides when the page closes', watched: 120, course: FREE_COURSE, isVideoVisible: false },
  { name: 'a course that users have to buy', watched: 120, course: PAID_COURSE, isVideoVisible: true },
])('$name is not reported', async ({ watched, course, isVideoVisible }) => {
  const { videoPosition } = await openCourse({ course, isVideoVisible })
  videoPosition.value = watched
  await closePage()
  expect(reportCourseProgress).not.toHaveBeenCalled()
})

test('a video that was reported when it ended is not reported again', async () => {
  const { videoPosition, reportWatchTime } = await openCourse()
  videoPosition.value = VIDEO_DURATION
  await reportWatchTime()
  await closePage()
  // The one call comes from `reportWatchTime`. Closing the page adds none, because that report
  // succeeded.
  expect(reportCourseProgress).toHaveBeenCalledOnce()
})

test('a failed report is repeated when the page closes', async () => {
  vi.mocked(reportCourseProgress).mockRejectedValue(new RequestError('网络异常'))
  const { videoPosition, reportWatchTime } = await openCourse()
  videoPosition.value = VIDEO_DURATION
  // This resolves although the request fails, so callers don't have to catch the error. The failed
  // report doesn't count as sent, and closing the page tries again.
  await reportWatchTime()
  await closePage()
  expect(reportCourseProgress).toHaveBeenCalledTimes(2)
})
