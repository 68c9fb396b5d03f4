/** When a login counts as ended, which decides to whom the open pages belong. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getLastSessionEnd, markLoginUnverified, markLoginVerified } from '@/store/lastSessionEnd'
import { session } from '@/store/session'

beforeEach(() => {
  vi.useFakeTimers({ now: 0 })
  session.token = 'A'
  markLoginVerified()
})
afterEach(() => vi.useRealTimers())

test('a login that the server rejects has ended when the user reopened the app', () => {
  vi.setSystemTime(1000)
  markLoginUnverified()
  vi.setSystemTime(2000)
  session.token = ''
  expect(getLastSessionEnd().endedAt).toBe(1000)

  session.token = 'B'
  vi.setSystemTime(3000)
  session.token = ''
  expect(getLastSessionEnd().endedAt, 'the next login has an end of its own').toBe(3000)
})
