/** What the diagnostics of replays read from URLs and error events. */

import { expect, test } from 'vitest'
import { classifyLiveReplayError } from '@/features/live/diagnostics/errorFields'
import { getExpiresAt } from '@/features/live/diagnostics/eventFields'

test.each([
  // This parameter contains the start and the end of a period.
  { url: 'https://films.example/a.mp4?q-sign-time=1700000000%3B1700003600&sign=secret', expiresAt: 1_700_003_600_000 },
  { url: 'a?Expires=1700000000', expiresAt: 1_700_000_000_000 },
  // Times before the year 2000 count as invalid.
  { url: 'a?x-oss-expires=0900000000', expiresAt: undefined },
  { url: 'a?myexpires=1700000000', expiresAt: undefined },
])('the URL $url expires at $expiresAt', ({ url, expiresAt }) => {
  expect(getExpiresAt(url)).toBe(expiresAt)
})

test('the reason of an error is recognized by its message', () => {
  expect(classifyLiveReplayError(new Error('empty playback url'))).toEqual({ reason: 'missing_url' })
})

test("the code of a player's error event is read from its detail first, and codes that are too large are ignored", () => {
  const tooLargeCode = 2 ** 31
  const event = { code: 7, detail: { message: '解码失败', errCode: tooLargeCode, what: '-38', extra: 1 } }
  expect(classifyLiveReplayError(event)).toEqual({ reason: 'decoder', code: -38, extra: 1 })
})
