import { expect, test, vi } from 'vitest'
import { GET } from '@/apis/http'
import { showProgressOfSlowRequests } from '@/app/slowRequests'
import { feedback } from '@/platform/feedback'
import { wait } from '@/utils/wait'

vi.useFakeTimers()
showProgressOfSlowRequests()

// The progress line appears after 500 ms.
test.each([
  { case: 'the progress line appears for a slow request after a tap', isTapped: true, durationMs: 2000, isShown: true },
  { case: 'no line appears for a fast request', isTapped: true, durationMs: 400, isShown: false },
  { case: 'no line appears for a slow request without a tap', isTapped: false, durationMs: 2000, isShown: false },
])('$case, and none is left once the request has failed', async ({ isTapped, durationMs, isShown }) => {
  vi.stubGlobal('fetch', async () => {
    await wait(durationMs)
    throw new Error('offline')
  })
  if (isTapped) document.body.click()
  GET('/any').catch(() => undefined)
  await vi.advanceTimersByTimeAsync(1000)
  expect(feedback.isWaitingForServer).toBe(isShown)
  await vi.advanceTimersByTimeAsync(2000)
  expect(feedback.isWaitingForServer).toBe(false)
})
