import { expect, test, vi } from 'vitest'
import { GET } from '@/apis/http'
import { showProgressOfSlowRequests } from '@/app/slowRequests'
import { feedback } from '@/platform/feedback'
import { wait } from '@/utils/wait'

vi.useFakeTimers()
showProgressOfSlowRequests()

// The progress line appears after 500 ms.
test.each([
  { case: 'shows the progress line for a slow request after a tap', isTapped: true, durationMs: 2000, isShown: true },
  { case: 'shows no line for a fast request', isTapped: true, durationMs: 400, isShown: false },
  { case: 'shows no line for a slow request without a tap', isTapped: false, durationMs: 2000, isShown: false },
])('$case, and none once the request has failed', async ({ isTapped, durationMs, isShown }) => {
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
