/** Tests how the app finds out whether the user has bought a product. */

import { expect, test } from 'vitest'
import { columnProduct, courseProduct, hasProduct, VIP_PRODUCT } from '@/features/membership/products'

// An open page that sells a column reloads its record after every payment, also after one for a course on another page.
test('the record of a column shows whether the user has the column and the membership, but not a single course', () => {
  const record = { userBuyStatus: 'COLUMN' } as const
  expect(hasProduct(record, columnProduct(1))).toBe(true)
  expect(hasProduct(record, VIP_PRODUCT)).toBe(false)
  expect(hasProduct(record, courseProduct(1))).toBeUndefined()
})
