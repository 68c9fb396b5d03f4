/** The form of the enrollment profile. */

import { describe, expect, test } from 'vitest'
import { profileRequestValues, profileValidationErrors, profileValues } from '@/features/programme/profile/form'
import { profileGroups } from '@/features/programme/profile/questions'

test.each([
  { field: 'age', value: '0', error: '请输入 1–120 的整数' },
  // These digits are wider than usual ones. Chinese keyboards can produce them.
  { field: 'age', value: '３５', error: '请输入 1–120 的整数' },
  { field: 'age', value: ' 35 ', error: undefined },
  { field: 'repeatCount', value: '1次', error: '请输入 0–100 的整数' },
  { field: 'childAge', value: '', error: undefined }, // This field is optional.
  { field: 'name', value: ' ', error: '请填写姓名' },
  { field: 'name', value: '长'.repeat(101), error: '最多填写 100 个字' },
] as const)('the value "$value" of the field $field causes the error $error', ({ field, value, error }) => {
  const errors = profileValidationErrors(profileValues({ [field]: value }))
  expect(errors[field]).toBe(error)
})

test('long answers have an input with several lines', () => {
  const MAX_SINGLE_LINE_LENGTH = 100
  const fields = profileGroups.flatMap((group) => group.fields)
  const longFields = fields.filter(({ maxLength = 0 }) => maxLength > MAX_SINGLE_LINE_LENGTH)
  expect(longFields.map(({ key, multiline }) => [key, multiline])).toEqual([
    ['family', 'short'],
    ['problem', 'long'],
    ['expectation', 'long'],
  ])
})

describe('the submitted profile', () => {
  const sentFields = profileRequestValues(
    profileValues({ name: ' 李 ', repeatCount: '0', childName: '', childAge: '' }),
  )

  test('contains trimmed strings, and numbers as numbers', () => {
    expect(sentFields).toMatchObject({ name: '李', repeatCount: 0 })
  })
  test('contains empty strings, but no empty numbers', () => {
    expect(sentFields.childName).toBe('')
    expect(sentFields).not.toHaveProperty('childAge')
  })
})
