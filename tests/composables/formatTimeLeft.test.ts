import { expect, test } from 'vitest'
import { formatTimeLeft } from '@/composables'

const DAY = 24 * 3600

test.each([
  { seconds: 0, text: '00:00:00' },
  { seconds: 59, text: '00:00:59' },
  { seconds: DAY + 2 * 3600 + 3 * 60 + 4, text: '1天02:03:04' },
  { seconds: 7 * DAY, text: '7天00:00:00' },
])('the time left of $seconds seconds is "$text"', ({ seconds, text }) => {
  expect(formatTimeLeft(seconds)).toBe(text)
})
