import { expect, test } from 'vitest'
import { findBmiBand, getBmiLabel } from '@/features/selfCheck/bodyMass'

/** The bands of the scale for the body mass index, from underweight to obese. */
test.each([
  { bmi: 16.9, band: 0 },
  { bmi: 17, band: 1 },
  { bmi: '18.5', band: 2 }, // Some responses contain a string.
  { bmi: 24.9, band: 2 },
  { bmi: 25, band: 3 },
  { bmi: 30, band: 4 },
  { bmi: 39.9, band: 4 },
  { bmi: 40, band: 5 },
])('the body mass index $bmi belongs to band $band', ({ bmi, band }) => {
  expect(findBmiBand(bmi)).toBe(band)
})

test('a body mass index has a label, which is empty if the value is missing', () => {
  expect(getBmiLabel(16)).toBe('极纤瘦')
  expect(getBmiLabel(undefined)).toBe('')
  expect(getBmiLabel('')).toBe('')
})
