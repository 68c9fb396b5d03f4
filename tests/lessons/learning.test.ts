/*
 * Tests when `useWatchTimeReport` tells the server how long a film was watched. Each test sets
 * `watchedSeconds` directly instead of playing a film, then leaves the page with `relaunch`, which
 * triggers the report. The mocked `completeCourse` records what was sent.
 */
import { expect, test, vi } from 'vitest'
import { completeCourse } from '@/apis/listening'
import type { CourseRecord } from '@/apis/records/lessons'
import { relaunch } from '@/navigation'
import { useWatchTimeReport } from '@/pages/home/courseDetail/useWatchTimeReport'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/listening', () => ({ completeCourse: vi.fn(async () => null) }))
const course = { courseId: 7, columnId: 3, courseBeFree: true, videoDuration: 300 } as CourseRecord
const sent = (studyTime: number, fullStudy: number) => [
  [{ columnId: 3, courseId: 7, type: 2, studyTime, fullStudy }, { ignoreToast: true }],
]

// Reports start at 60 seconds. With a film of 300 seconds, 299 are rounded up to 300 and marked as
// fully studied. Nothing is sent under a popup or for a course that isn't free.
test.each([
  ['too short', 59, course, true, []],
  ['long enough', 60, course, true, sent(60, 0)],
  ['as good as whole', 299, course, true, sent(300, 1)],
  ['under a popup', 120, course, false, []],
  ['a course that is sold', 120, { ...course, courseBeFree: false }, true, []],
])('a film left: %s', async (_, seconds, record, shown, calls) => {
  vi.mocked(completeCourse).mockClear()
  const { watchedSeconds } = await runInPage(() =>
    useWatchTimeReport(
      () => record,
      () => shown,
    ),
  )
  watchedSeconds.value = seconds
  await relaunch('pages/index/Index')
  expect(vi.mocked(completeCourse).mock.calls).toEqual(calls)
})

test('a film that ended is told once; a report that failed is told again when the page is left', async () => {
  for (const [answer, times] of [
    [async () => null, 1],
    [
      async () => {
        throw new Error('away')
      },
      2,
    ],
  ] as const) {
    // Removes the calls and the answer of the previous round, so `times` counts this round alone.
    vi.mocked(completeCourse)
      .mockReset()
      .mockImplementation(answer as typeof completeCourse)
    vi.spyOn(console, 'error').mockReturnValue()
    const { watchedSeconds, reportWatchTime } = await runInPage(() =>
      useWatchTimeReport(
        () => course,
        () => true,
      ),
    )
    watchedSeconds.value = 300
    // Stands for the end of the film. Leaving the page then sends a second report only if this one
    // failed.
    await reportWatchTime()
    await relaunch('pages/index/Index')
    expect(completeCourse).toHaveBeenCalledTimes(times)
  }
})
