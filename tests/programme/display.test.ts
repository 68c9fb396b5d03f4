/** How the class programme displays class names and scores. */

import { expect, test } from 'vitest'
import { displayClassName, displayScore } from '@/features/programme/display'

test.each([
  { name: ' 3 ', text: '3班' }, // A bare number gets the suffix 班 (class).
  { name: 0, text: '' }, // The server sends 0 if there is no class.
  { name: undefined, text: '' },
  { name: '向阳班', text: '向阳班' },
])('a class with the name "$name" is shown as "$text"', ({ name, text }) => {
  expect(displayClassName(name)).toBe(text)
})

test.each([
  { score: 92.5, text: '92.5' },
  { score: '85', text: '—' }, // The server sends scores as numbers. Anything else is treated as missing.
  { score: NaN, text: '—' },
])('the score $score is shown as "$text"', ({ score, text }) => {
  expect(displayScore(score)).toBe(text)
})
