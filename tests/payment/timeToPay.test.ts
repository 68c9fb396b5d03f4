/** Tests how an unpaid order shows the time that is left to pay. */

import { expect, test } from 'vitest'
import { formatTimeToPay } from '@/components/pay/timeToPay'

test.each([
  { secondsLeft: 125, text: '2分5秒' },
  { secondsLeft: 3600, text: '60分0秒' },
  { secondsLeft: 0, text: '订单已关闭' },
])('with $secondsLeft seconds left, an unpaid order shows "$text"', ({ secondsLeft, text }) => {
  expect(formatTimeToPay(secondsLeft)).toBe(text)
})

test.each([
  { secondsLeft: 3725, text: '1时2分5秒' },
  { secondsLeft: 65, text: '1分5秒' },
])('if hours are shown separately, $secondsLeft seconds left are "$text"', ({ secondsLeft, text }) => {
  expect(formatTimeToPay(secondsLeft, true)).toBe(text)
})
