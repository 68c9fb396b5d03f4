/*
 * Checks how the text of an id becomes a number: values up to the largest signed 32-bit integer
 * are kept, and unusable or missing ones give 0.
 */
import { expect, test } from 'vitest'
import { parsePromoterId } from '@/features/training/signUp/parsePromoterId'

const MAX_32_BIT_INTEGER = 2_147_483_647

test.each([
  { value: String(MAX_32_BIT_INTEGER), id: MAX_32_BIT_INTEGER },
  { value: '007', id: 7 },
])('the id of the promoter is read from "$value"', ({ value, id }) => {
  expect(parsePromoterId(value)).toBe(id)
})

test.each([String(MAX_32_BIT_INTEGER + 1), '-1', '12.5', '', undefined])(
  'the id of the promoter is 0 for %j, which the server would reject',
  (value) => {
    expect(parsePromoterId(value)).toBe(0)
  },
)
