/** The duration of a broadcast, as the page shows it. */

import { expect, test } from 'vitest'
import { formatDuration } from '@/features/live/broadcast/formatDuration'

// Exactly 60 seconds or minutes are not converted to the next unit.
test.each([
  [60, '60秒'],
  [61.9, '1分1秒'],
  [3600, '60分0秒'],
  [3661, '1小时1分1秒'],
  [7205, '2小时5秒'],
])('%d seconds are written as %s', (seconds, text) => {
  expect(formatDuration(seconds)).toBe(text)
})
