import { expect, test } from 'vitest'
import { classifyLiveReplayError, getExpiresAt } from '@/features/live/diagnostics/eventFields'

test.each([
  ['https://films.example/a.mp4?q-sign-time=1700000000%3B1700003600&sign=secret', 1_700_003_600_000],
  ['a?Expires=1700000000', 1_700_000_000_000],
  ['a?x-oss-expires=0900000000', undefined],
  ['a?myexpires=1700000000', undefined],
])('the URL %s expires at %s', (url, expiresAt) => {
  expect(getExpiresAt(url)).toBe(expiresAt)
})

test('the reason of an error is recognized by its message', () => {
  expect(classifyLiveReplayError(new Error('empty playback url'))).toEqual({ reason: 'missing_url' })
})

test("the codes of a player's error event are read from its detail, unless they are too large", () => {
  const event = { code: 7, detail: { message: '解码失败', errCode: 2 ** 31, what: '-38', extra: 1 } }
  expect(classifyLiveReplayError(event)).toEqual({ reason: 'decoder', code: -38, extra: 1 })
})
