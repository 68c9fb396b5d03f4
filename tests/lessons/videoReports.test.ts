/** Tests what the page of a video reports to the server. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { addPlayCounts, completeLesson, addToTotalStudyTime } from '@/apis/reports'
import { push, relaunch } from '@/navigation'
import { useVideoReports } from '@/pages/home/videodDetail/useVideoReports'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/reports', () => ({
  addPlayCounts: vi.fn(async () => null),
  completeLesson: vi.fn(async () => null),
  addToTotalStudyTime: vi.fn(async () => null),
}))

const VIDEO_ID = '5'

beforeEach(() => {
  vi.clearAllMocks()
  vi.useFakeTimers({ shouldAdvanceTime: true }) // The time also advances by itself, because navigation takes time.
})
afterEach(() => {
  vi.useRealTimers()
})

test('a play is counted when the video starts from the beginning, but not when it continues', async () => {
  const { position, onPlay, onEnded } = await runInPage(() => useVideoReports(VIDEO_ID))
  onPlay()
  // The user pauses the video after eight seconds, and continues it.
  position.value = 8
  onPlay()
  expect(addPlayCounts).toHaveBeenCalledOnce()
  // After the end, the video starts from the beginning again.
  onEnded()
  onPlay()
  expect(addPlayCounts).toHaveBeenCalledTimes(2)
})

test('a video is reported as studied when it has ended', async () => {
  const { onEnded } = await runInPage(() => useVideoReports(VIDEO_ID))
  onEnded()
  expect(completeLesson).toHaveBeenCalledExactlyOnceWith({ pkId: VIDEO_ID, type: 'video' })
})

test('the reported time on the page includes the time on pages above it', async () => {
  await runInPage(() => useVideoReports(VIDEO_ID))
  const SECONDS_ON_PAGE = 50
  const SECONDS_ON_PAGE_ABOVE = 30
  await advanceTime(SECONDS_ON_PAGE * 1000)
  await push('pages/cycle/trendDetail/TrendDetail')
  await advanceTime(SECONDS_ON_PAGE_ABOVE * 1000)
  await relaunch('pages/index/Index') // Closes both pages, and the time is reported.

  expect(addToTotalStudyTime).toHaveBeenCalledOnce()
  const [report] = vi.mocked(addToTotalStudyTime).mock.calls[0]
  const expectedSeconds = SECONDS_ON_PAGE + SECONDS_ON_PAGE_ABOVE
  expect(report?.duration).toBeGreaterThanOrEqual(expectedSeconds)
  const MAX_NAVIGATION_SECONDS = 10
  expect(report?.duration).toBeLessThan(expectedSeconds + MAX_NAVIGATION_SECONDS)
})
