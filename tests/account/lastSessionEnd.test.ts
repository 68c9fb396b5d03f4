/** Tests at which time a login counts as ended. This time decides to which user the open pages belong. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getLastSessionEnd, markLoginUnverified, markLoginVerified } from '@/store/lastSessionEnd'
import { session } from '@/store/session'

beforeEach(() => {
  vi.useFakeTimers({ now: 0 })
  session.token = 'A'
  markLoginVerified()
})
afterEach(() => vi.useRealTimers())

test('if the server rejects a stored login, that login counts as ended since the user reopened the app', () => {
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
