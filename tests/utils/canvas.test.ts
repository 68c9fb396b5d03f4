/*
 * Checks that `limitCanvasScale` lowers the wanted scale only if the canvas would have too many
 * pixels.
 */
import { expect, test } from 'vitest'
import { limitCanvasScale } from '@/utils/canvas'

/** The largest canvas that some iPhones can draw. */
const MAX_PIXELS = 4096 ** 2

test('a canvas that every phone can draw keeps its scale', () => {
  // 1500 × 8000 is 12 million pixels, below the limit of about 16.8 million.
  expect(limitCanvasScale(375, 2000, 4)).toBe(4)
})

test('a canvas that is too large for some phones gets a smaller scale', () => {
  const scale = limitCanvasScale(375, 9000, 4)
  // At scale 4, this would be 1500 × 36000, or 54 million pixels.
  const pixels = 375 * scale * (9000 * scale)
  expect(pixels).toBeLessThan(MAX_PIXELS)
  expect(scale).toBeGreaterThan(1)
})
