/** The form of the enrollment profile. */

import { describe, expect, test, vi } from 'vitest'
import * as programme from '@/apis/programme'
import { toRequestFields, validateProfile, toFormValues } from '@/features/programme/profile/form'
import { profileGroups } from '@/features/programme/profile/questions'
import { useOwnProfile } from '@/pages/zarvic/profile/useOwnProfile'
import { feedback } from '@/platform/feedback'
import { waitForPromises } from '../support/clock'
import { runInPage } from '../support/runInPage'

// An `error` of `undefined` means that the value is valid. Spaces around a value don't count: ` 35
// ` is a valid age, while a name of one space is a missing name. The last row is one character
// above the limit of 100.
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
  // Only one field is given, so other fields may have errors of their own. The test therefore
  // compares just the error of this field.
  const errors = validateProfile(toFormValues({ [field]: value }))
  expect(errors[field]).toBe(error)
})

test('long answers have an input with several lines', () => {
  const MAX_SINGLE_LINE_LENGTH = 100
  const fields = profileGroups.flatMap((group) => group.fields)
  // A field without `maxLength` counts as 0 and drops out. A limit of exactly 100 still belongs to
  // a single line.
  const longFields = fields.filter(({ maxLength = 0 }) => maxLength > MAX_SINGLE_LINE_LENGTH)
  expect(longFields.map(({ key, multiline }) => [key, multiline])).toEqual([
    ['family', 'short'],
    ['problem', 'long'],
    ['expectation', 'long'],
  ])
})

describe('the submitted profile', () => {
  // The two empty fields differ in type: `childName` is a text and stays as an empty string, while
  // `childAge` is a number and is left out. The `0` must not be taken for an empty value.
  const sentFields = toRequestFields(toFormValues({ name: ' 李 ', repeatCount: '0', childName: '', childAge: '' }))

  test('the submitted profile contains trimmed strings, and numbers as numbers', () => {
    expect(sentFields).toMatchObject({ name: '李', repeatCount: 0 })
  })
  test('the submitted profile contains empty strings, but no empty numbers', () => {
    expect(sentFields.childName).toBe('')
    expect(sentFields).not.toHaveProperty('childAge')
  })
})

test("the server's values do not count as a draft when the form loads them again", async () => {
  const savedProfile = { studentId: 1, submitted: false, name: '李' }
  vi.spyOn(programme, 'getZarvicProfile').mockResolvedValue(savedProfile as never)
  const { reload, displayedValues } = await runInPage(() => useOwnProfile({ activityId: '1' }))
  await waitForPromises()
  // The second load meets a form that already contains the name from the first. If that name
  // counted as the student's own input, the page would announce a restored draft, and the toast
  // below would exist.
  await reload()
  expect(displayedValues.value.name).toBe('李')
  expect(feedback.toast).toBeUndefined()
})
