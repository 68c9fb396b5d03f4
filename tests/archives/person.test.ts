import { describe, expect, test, vi } from 'vitest'
import { ARCHIVE_SEX } from '@/apis/records/archives'
import { toPersonFields, getPersonError, toPerson, type Person } from '@/features/archives/person'

/** The personal data of volunteers and consultees. */

const COMPLETE_PERSON: Person = {
  name: '王晓梅',
  phone: '13700002000',
  sex: '女',
  birthday: '1985-03-07',
  area: '浙江省 杭州市',
  code: [330000, 330100],
  address: '文三路',
}

describe('the form reports the first field that is missing or invalid', () => {
  interface ErrorCase {
    title: string
    input: Partial<Person>
    volunteerError?: string
    consulteeError?: string
  }
  test.each<ErrorCase>([
    { title: 'complete data', input: {} },
    {
      title: 'name and phone are missing',
      input: { name: '', phone: '' },
      volunteerError: '姓名不能为空',
      consulteeError: '咨询者姓名不能为空',
    },
    { title: 'the phone is missing', input: { phone: '' }, consulteeError: '咨询者联系方式不能为空' },
    {
      title: 'the phone is invalid, and the sex is missing',
      input: { phone: '23700002000', sex: undefined },
      volunteerError: '性别不能为空',
      consulteeError: '请输入正确的咨询者联系方式',
    },
    {
      title: 'birthday and region are missing',
      input: { birthday: '', area: '' },
      volunteerError: '出生日期不能为空',
      consulteeError: '咨询者出生日期不能为空',
    },
    {
      title: 'region and address are missing',
      input: { area: '', address: '' },
      volunteerError: '请选择地区',
      consulteeError: '请选择地区',
    },
    {
      title: 'the address is missing',
      input: { address: '' },
      volunteerError: '请输入详细地址',
      consulteeError: '请输入详细地址',
    },
  ])('$title', ({ input, volunteerError, consulteeError }) => {
    const person = { ...COMPLETE_PERSON, ...input }
    expect(getPersonError(person, 'volunteer')).toBe(volunteerError)
    expect(getPersonError(person, 'consultee')).toBe(consulteeError)
  })
})

test.each(['1985-03-07', '1970-01-01', '1958-12-31', ''])(
  'the birthday "%s" stays the same after saving, in every time zone',
  (birthday) => {
    const getLocalDay = vi.spyOn(Date.prototype, 'getDate')
    const { birthDate } = toPersonFields({ ...COMPLETE_PERSON, birthday })
    const savedPerson = toPerson({ birthDate: birthDate === '' ? undefined : Number(birthDate) })
    expect(savedPerson.birthday).toBe(birthday)
    // The server expects midnight in UTC. West of Greenwich, this is still the day before.
    expect(getLocalDay).not.toHaveBeenCalled()
  },
)

test('a person without a sex and a county can be sent as a draft', () => {
  const fields = toPersonFields({ ...COMPLETE_PERSON, sex: undefined })
  expect(fields).toMatchObject({ sex: ARCHIVE_SEX.UNKNOWN, code: '[330000,330100]' })
})
