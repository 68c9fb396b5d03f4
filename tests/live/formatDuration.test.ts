import { expect, test } from 'vitest'
import { formatDuration } from '@/features/live/broadcast/formatDuration'

test.each([
  [60, '60秒'],
  [61.9, '1分1秒'],
  [3600, '60分0秒'],
  [3661, '1小时1分1秒'],
  [7205, '2小时5秒'],
])('%d seconds are written as %s', (seconds, text) => {
  expect(formatDuration(seconds)).toBe(text)
})
