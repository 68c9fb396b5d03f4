/** The age limits of classes for a child whom the user brings. */

import { expect, test } from 'vitest'
import { getAgeError } from '@/features/tickets/identity'

const NOW = new Date(2030, 0, 2).getTime()

/** The last day of the year shows that only the year counts: this child is a year older from January on. */
const createIdentityNumber = (birthYear: number) => `330106${birthYear}12310000`

test.each([
  { birthYear: 2018, limits: { startAge: 6, endAge: 12 } },
  { birthYear: 2022, limits: { startAge: 8 } },
  { birthYear: 2027, limits: { startAge: 0, endAge: 6 } },
  { birthYear: 2000, limits: {} },
])('in 2030, a child of $birthYear can attend a class with the limits $limits', ({ birthYear, limits }) => {
  expect(getAgeError(createIdentityNumber(birthYear), limits, NOW)).toBe('')
})

test.each([
  { birthYear: 2017, limits: { startAge: 6, endAge: 12 }, error: '孩子年龄为6-12岁' },
  { birthYear: 2025, limits: { startAge: 6, endAge: 12 }, error: '孩子年龄为6-12岁' },
  { birthYear: 2021, limits: { endAge: 8 }, error: '孩子年龄为8岁' },
])('in 2030, a child of $birthYear is rejected with "$error"', ({ birthYear, limits, error }) => {
  expect(getAgeError(createIdentityNumber(birthYear), limits, NOW)).toBe(error)
})
