import { expect, test, vi } from 'vitest'
import { GET } from '@/apis/http'
import { showSlowRequests } from '@/app/slowRequests'
import { feedback } from '@/platform/feedback'
import { wait } from '@/utils/wait'

vi.useFakeTimers()
showSlowRequests()

test.each([
  ['a slow call after a tap', true, 2000, true],
  ['a quick one', true, 400, false],
  ['a slow one that no tap caused', false, 2000, false],
])('%s, even if it fails', async (_, tapped, takes, shown) => {
  vi.stubGlobal('fetch', () => wait(takes).then(() => Promise.reject(new Error('lost'))))
  if (tapped) document.body.click()
  GET('/any').catch(() => undefined)
  await vi.advanceTimersByTimeAsync(1000)
  expect(feedback.isWaitingForServer).toBe(shown)
  await vi.advanceTimersByTimeAsync(2000)
  expect(feedback.isWaitingForServer).toBe(false)
})
