import { expect, test } from 'vitest'
import { getAgeError } from '@/features/tickets/identity'

const NOW = new Date(2030, 0, 2).getTime()
/** Only the year matters, so a child who was born in December counts as a year older in January. */
const createIdentityNumber = (birthYear: number) => `330106${birthYear}12310000`

test.each([
  { birthYear: 2018, limits: { startAge: 6, endAge: 12 } },
  { birthYear: 2022, limits: { startAge: 8 } },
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
