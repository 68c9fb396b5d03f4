/*
 * Checks the rules behind the archive forms without opening a page: which personal field is
 * objected to first, how a person becomes request fields and turns back, and how questionnaire
 * answers are read, toggled and filled with files. The functions are called directly, and most
 * cases start from one complete person and change only what they are about.
 */
import { expect, test, vi } from 'vitest'
import { toPersonFields, getPersonError, toPerson, type Person } from '@/features/archives/person'
import { isAnswered, getSavedAnswer, toggleOption, addFiles } from '@/pages/profile/addFile/answers'

const whole: Person = {
  name: '王晓梅',
  phone: '13700002000',
  sex: '女',
  birthday: '1985-03-07',
  area: '浙江省 杭州市',
  code: [330000, 330100],
  address: '文三路',
}

// Each row holds a change to the complete person, then the objection for a volunteer and for a
// consultee. The two check in different orders: with a wrong phone number and no sex, the
// volunteer hears about the sex, the consultee about the phone number.
test.each<[Partial<Person>, string | undefined, string | undefined]>([
  [{}, undefined, undefined],
  [{ name: '', phone: '' }, '姓名不能为空', '咨询者姓名不能为空'],
  [{ phone: '' }, undefined, '咨询者联系方式不能为空'],
  [{ phone: '23700002000', sex: undefined }, '性别不能为空', '请输入正确的咨询者联系方式'],
  [{ birthday: '', area: '' }, '出生日期不能为空', '咨询者出生日期不能为空'],
  [{ area: '', address: '' }, '请选择地区', '请选择地区'],
  [{ address: '' }, '请输入详细地址', '请输入详细地址'],
])('the first objection to %o', (change, toVolunteer, toConsultee) => {
  const person = { ...whole, ...change }
  expect([getPersonError(person, 'volunteer'), getPersonError(person, 'consultee')]).toEqual([toVolunteer, toConsultee])
})

test.each(['1985-03-07', '1970-01-01', '1958-12-31', ''])('the birthday "%s" survives a save', (birthday) => {
  // Nothing may be read by the phone's own clock, which west of Greenwich is a day behind.
  const localDay = vi.spyOn(Date.prototype, 'getDate')
  const { birthDate } = toPersonFields({ ...whole, birthday })
  // Number('') is 0, which would read as a real date, so a blank birthday has to come back as
  // undefined.
  expect(toPerson({ birthDate: birthDate === '' ? undefined : Number(birthDate) }).birthday).toBe(birthday)
  expect(localDay).not.toHaveBeenCalled()
})

test('a draft without a sex or a district sends neither', () => {
  const { sex, code } = toPersonFields({ ...whole, sex: undefined })
  expect([sex, code]).toEqual([0, '[330000,330100]'])
})

test('option 0 is an answer, one outside the list is none, and choices go out in order', () => {
  const saved = (type: number, fillInOptionList: string) =>
    getSavedAnswer({ id: 1, type, issuesContent: ['甲', '乙', '丙'], fillInOptionList })
  // The list has the indices 0 to 2, so 7 and 9 are dropped for types 1 and 2. Type 3 keeps '7'
  // because it is free text there.
  expect([saved(1, '0'), saved(1, '7'), saved(2, '0,9,2'), saved(3, '7')].map(({ content }) => content)).toEqual([
    '0',
    '',
    '0,2',
    '7',
  ])
  // The number 0 is falsy, so a plain truthiness check would call this question unanswered.
  expect(isAnswered({ id: 1, type: 1, content: 0 })).toBe(true)
  expect([toggleOption('2', 0), toggleOption('0', 0)]).toEqual(['0,2', ''])
})

test('picked files answer all their questions; without any, a question keeps what it came with', () => {
  const answers = [4, 4, 5].map((type, id) => ({ id, type, content: 'old' }))
  expect(addFiles(answers, ['a', 'b'], []).map(({ content }) => content)).toEqual(['a,b', 'a,b', 'old'])
})
