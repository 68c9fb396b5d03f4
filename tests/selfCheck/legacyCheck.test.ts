/** Tests the old form, which has a single page, and the comparison of two such checks. */

import { expect, test } from 'vitest'
import { SELF_CHECK_SEX } from '@/apis/records/selfCheck'
import { toMeasurementRows } from '@/features/selfCheck/legacy/measurements'
import { toFacingBars } from '@/pages/grow/contrastDetail/facingBars'
import { toRequestFields } from '@/pages/grow/healthCheck/healthData'

// The two lists differ in order: 循环 is second in the later check, but first in the earlier one.
// Matching by position would pair 50 with 70. The earlier check has no 免疫, so that side of the row
// is 0.
test('the comparison finds the directions of the earlier check by their names', () => {
  const laterReasons = [
    { name: '免疫', value: 50 },
    { name: '循环', value: 30 },
  ]
  const earlierReasons = [{ name: '循环', value: 70 }]
  const [firstRow, secondRow] = toFacingBars(laterReasons, earlierReasons)
  expect(firstRow).toMatchObject({ name: '免疫', laterValue: 50, earlierValue: 0 })
  expect(secondRow).toMatchObject({ name: '循环', laterValue: 30, earlierValue: 70 })
})

test('measurements that the user has left out are empty', () => {
  // The server sends 0 for some of them, and leaves out the others.
  const rows = toMeasurementRows({ age: 30, circumference: 0, bloodpressure: '0' })
  // The text "0" is truthy and would pass this filter, so the age can only be the single remaining
  // row if "0" has become empty too.
  expect(rows.filter(({ value }) => value)).toEqual([{ title: '年龄', value: '30' }])
})

test('a blood pressure, which consists of two numbers, is shown with its unit', () => {
  expect(toMeasurementRows({ bloodpressure: '120/80' })).toContainEqual({ title: '血压', value: '120/80mmHg' })
})

test('optional measurements are sent as numbers, which are 0 if the input is empty or has no digits', () => {
  // The leading zeros of "0080" disappear, which gives 80, while "." and the empty text both give
  // 0.
  const fields = toRequestFields({ sex: '男', waistline: '0080', bloodSugar: '.', bloodPressure: '' })
  expect(fields).toEqual({ sex: SELF_CHECK_SEX.MALE, circumference: 80, bloodsugar: 0, bloodpressure: 0 })
})
