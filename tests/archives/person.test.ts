/** The form for the personal data of volunteers and consultees. */

import { describe, expect, test, vi } from 'vitest'
import { ARCHIVE_SEX } from '@/apis/records/archives'
import {
  createBlankPerson,
  getPersonError,
  removeBlankFields,
  toPerson,
  toPersonFields,
  type Person,
} from '@/features/archives/person'

/**
 * Passes the checks for both roles, so that an error in a test can only come from the fields which
 * that test changes.
 */
const COMPLETE_PERSON: Person = {
  name: '王晓梅',
  phone: '13700002000',
  sex: '女',
  birthday: '1985-03-07',
  area: '浙江省 杭州市',
  code: [330000, 330100], // Province and city, without a county.
  address: '文三路',
}

describe('the error in a form', () => {
  // An error that is left out is `undefined`, and the test then expects that role to get no error.
  interface ErrorCase {
    title: string
    changes: Partial<Person>
    volunteerError?: string
    consulteeError?: string
  }
  // Volunteers don't enter a phone number, so they get no error about it.
  test.each<ErrorCase>([
    { title: 'complete data', changes: {} },
    {
      title: 'name and phone are missing',
      changes: { name: '', phone: '' },
      volunteerError: '姓名不能为空',
      consulteeError: '咨询者姓名不能为空',
    },
    { title: 'the phone is missing', changes: { phone: '' }, consulteeError: '咨询者联系方式不能为空' },
    {
      title: 'the phone is invalid, and the sex is missing',
      changes: { phone: '23700002000', sex: undefined },
      volunteerError: '性别不能为空',
      consulteeError: '请输入正确的咨询者联系方式',
    },
    {
      title: 'birthday and region are missing',
      changes: { birthday: '', area: '' },
      volunteerError: '出生日期不能为空',
      consulteeError: '咨询者出生日期不能为空',
    },
    {
      title: 'region and address are missing',
      changes: { area: '', address: '' },
      volunteerError: '请选择地区',
      consulteeError: '请选择地区',
    },
    {
      title: 'the address is missing',
      changes: { address: '' },
      volunteerError: '请输入详细地址',
      consulteeError: '请输入详细地址',
    },
  ])(
    'the form reports the first field that is missing or invalid: $title',
    ({ changes, volunteerError, consulteeError }) => {
      // Both roles check the same data, which shows where they part. With the phone 23700002000
      // and no sex, the consultee's form stops at the phone, while the volunteer's skips it and
      // reports the sex. Together the cases fix the order: name, phone, sex, birthday, region,
      // address.
      const person = { ...COMPLETE_PERSON, ...changes }
      expect(getPersonError(person, 'volunteer')).toBe(volunteerError)
      expect(getPersonError(person, 'consultee')).toBe(consulteeError)
    },
  )
})

// Besides an ordinary date, these cover the two that are easily mistaken for a missing birthday:
// 1970-01-01 is sent as 0, and 1958-12-31 as a negative number.
test.each([
  { birthday: '1985-03-07', birthDate: Date.UTC(1985, 2, 7) },
  { birthday: '1970-01-01', birthDate: 0 },
  { birthday: '1958-12-31', birthDate: Date.UTC(1958, 11, 31) },
])('the birthday $birthday is sent as midnight in UTC, wherever the phone is', ({ birthday, birthDate }) => {
  // Tests run in threads, which can't change their time zone. So this checks that the conversions don't use local days.
  const getLocalDay = vi.spyOn(Date.prototype, 'getDate')
  expect(toPersonFields({ ...COMPLETE_PERSON, birthday }).birthDate).toBe(birthDate)
  expect(toPerson({ birthDate }).birthday).toBe(birthday)
  expect(getLocalDay, 'to the west of Greenwich, the local day is the day before').not.toHaveBeenCalled()
})

test('a draft can lack the sex, the birthday and the county', () => {
  // A missing birthday has to be sent as an empty string, because 0 would mean January 1, 1970.
  const fields = toPersonFields({ ...COMPLETE_PERSON, sex: undefined, birthday: '' })
  expect(fields).toMatchObject({ sex: ARCHIVE_SEX.UNKNOWN, birthDate: '', code: '[330000,330100]' })
})

test('removeBlankFields keeps the birthday 1970-01-01, although it is sent as 0', () => {
  const fields = toPersonFields({ ...createBlankPerson(), birthday: '1970-01-01' })
  // The zero is falsy in JavaScript, so a filter that drops every falsy value would lose this
  // birthday. The other fields are blank and must all disappear.
  expect(removeBlankFields({ phone: '', ...fields })).toEqual({ birthDate: 0 })
})
