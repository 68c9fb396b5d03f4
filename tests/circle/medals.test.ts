/*
 * Checks that getLevelProgress returns a fraction only while the requirement lies above the
 * progress.
 */
import { expect, test } from 'vitest'
import { getLevelProgress } from '@/features/circle/honors/medals'

test.each([
  { title: 'a part of what the next level requires', progress: 3, required: 4, expected: 0.75 },
  { title: 'no progress once the highest level is reached', progress: 3, required: 3, expected: undefined },
  { title: 'no progress beyond the highest level', progress: 3, required: 2, expected: undefined },
  { title: 'no progress if the server sends no requirement', progress: 3, required: 0, expected: undefined },
])('a medal shows $title', ({ progress, required, expected }) => {
  // 3 of 4 gives 0.75, whereas 3 of 3, 2 or 0 gives undefined, not 1, 1.5 or Infinity.
  expect(getLevelProgress({ medalPlan: progress, medalNorm: required })).toBe(expected)
})
