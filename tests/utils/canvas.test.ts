import { expect, test } from 'vitest'
import { limitCanvasScale } from '@/utils/canvas'

/** The largest canvas that some iPhones can draw. */
const MAX_PIXELS = 4096 ** 2

test('keeps the scale of a canvas that every phone can draw', () => {
  expect(limitCanvasScale(375, 2000, 4)).toBe(4)
})

test('reduces the scale of a canvas that is too large for some phones', () => {
  const scale = limitCanvasScale(375, 9000, 4)
  const pixels = 375 * scale * (9000 * scale)
  expect(pixels).toBeLessThan(MAX_PIXELS)
  expect(scale).toBeGreaterThan(1)
})
