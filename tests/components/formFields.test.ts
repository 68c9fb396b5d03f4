import { afterEach, expect, test, vi } from 'vitest'
import { createApp, defineComponent, h, nextTick, ref, type Component, type VNode } from 'vue'
import {
  toBirthday,
  correctDate,
  toLocalMidnight,
  getInitialDate,
  toUtcMidnight,
} from '@/components/form/person/birthday'
import BirthdayPicker from '@/components/form/person/BirthdayPicker.vue'
import DerivedRows from '@/components/form/clientFields/DerivedRows.vue'
import { useClientFields } from '@/components/form/clientFields/useClientFields'
import CheckLine from '@/components/form/CheckLine.vue'
import PersonFields from '@/components/form/person/PersonFields.vue'
import Stepper from '@/components/form/Stepper.vue'
import { cleanAnyPhone, cleanName, keepDigits, cleanAndTruncate, toServerText } from '@/components/form/text'
import TextField from '@/components/form/TextField.vue'
import { INVALID_IDENTITY, BUYER_FIELDS, usePerson } from '@/components/form/person/usePerson'
import { createPage, providePage } from '@/navigation/page'
import { getNameError, normalizeName } from '@/utils/legalName'

const page = createPage({ path: 'pages/any/Any', query: {} }, {})
let app: ReturnType<typeof createApp> | undefined
function show(draw: () => VNode) {
  app = createApp(
    defineComponent(() => {
      providePage(page)
      return () => [h('div', { id: `layer-${page.key}` }), draw()]
    }),
  )
  app.mount(document.body)
  return nextTick()
}
afterEach(() => {
  app?.unmount()
  app = undefined
})

const bound = <T>(model: { value: T }) => ({
  modelValue: model.value,
  'onUpdate:modelValue': (value: T) => (model.value = value),
})
const box = () => document.querySelector('input')!
function fire(name: string) {
  box().dispatchEvent(new Event(name))
  return nextTick()
}
function type(text: string) {
  box().value = text
  return fire('input')
}
function tap(name: string) {
  const all = [...document.querySelectorAll<HTMLElement>('button, [role=button]')]
  all.find((one) => (one.getAttribute('aria-label') ?? one.textContent).startsWith(name))!.click()
  return new Promise((done) => setTimeout(done, 5))
}

test.each(['compositionend', 'blur'])('a name is cleaned and cut only after composing, ended by %s', async (end) => {
  const name = ref('欧阳')
  const placeholder = ref('')
  await show(() =>
    h(TextField as Component, { ...bound(name), max: 5, clean: cleanName, placeholder: placeholder.value }),
  )
  await fire('compositionstart')
  await type("欧阳xiao'ming tong")
  placeholder.value = 'drawn again meanwhile'
  await nextTick()
  expect([box().value, name.value]).toEqual(["欧阳xiao'ming tong", '欧阳'])
  await type('欧阳小明！同学')
  await fire(end)
  expect([box().value, name.value]).toEqual(['欧阳小明同', '欧阳小明同'])
})

test('a trimmed model leaves the blank in the box, and a new model replaces the box', async () => {
  const street = ref('')
  await show(() => h(TextField as Component, { ...bound(street), modelModifiers: { trim: true } }))
  await type('长安街 ')
  expect([box().value, street.value]).toEqual(['长安街 ', '长安街'])
  street.value = '南京路'
  await nextTick()
  expect(box().value).toBe('南京路')
})

test.each([
  ['cleans before it cuts', '138 0000-1000 9', 15, 11, keepDigits, '13800001000', 11],
  ['keeps the end of a full box', '一二新三四', 3, 4, undefined, '一二三四', 2],
  ['keeps the caret in its place', '12a34', 3, 9, keepDigits, '1234', 2],
  ['cuts no emoji in two', '好好😀', 4, 3, undefined, '好好', 2],
  ['takes the country code off a mainland number', '+86 138 0000 1000', 17, 15, cleanAnyPhone, '13800001000', 11],
  ['leaves a number from abroad whole', '861 234 5678', 12, 15, cleanAnyPhone, '8612345678', 10],
  ['leaves nothing of emoji in a name', '❤️🥰👨‍👩‍👧', 12, 5, cleanName, '', 0],
])('fitting %s', (_what, typed, at, max, clean, text, caret) => {
  expect(cleanAndTruncate(typed, at, max, clean)).toEqual({ text, caret })
})

test('each line break is sent once as CR LF', () => {
  expect(toServerText(' 一\n二\r\n三\n')).toBe('一\r\n二\r\n三')
})

const TODAY = [2025, 6, 15]
test.each([
  [[2020, 6, 31], 2, [2020, 6, 30]],
  [[2024, 2, 30], 2, [2024, 2, 29]],
  [[2023, 2, 29], 0, [2023, 2, 28]],
  [[2020, 5, 31], 2, [2020, 5, 31]],
  [[2025, 9, 3], 0, [2025, 6, 15]],
  [[2025, 9, 3], 1, [2025, 6, 3]],
  [[2025, 9, 20], 1, [2025, 6, 15]],
  [[2025, 6, 16], 2, [2025, 6, 15]],
])('the wheels at %j, after a turn of wheel %i, move to %j', (wheels, turned, expected) => {
  expect(correctDate(wheels, TODAY, turned)).toEqual(expected)
})

test('the wheels open on the birthday, else on a parent’s; a birthday is sent as its midnight', () => {
  const starts = ['1985-03-07', '', '2031-01-01'].map((birthday) => getInitialDate(birthday, TODAY))
  expect(starts).toEqual([[1985, 3, 7], [TODAY[0] - 35, 1, 1], TODAY])
  expect([toUtcMidnight('1970-01-01'), toLocalMidnight('1985-03-07')]).toEqual([0, new Date(1985, 2, 7).getTime()])
})

test('a birthday is the same day on every phone, wherever it was entered', () => {
  for (const zone of ['+13:45', '+13:00', '+08:00', 'Z', '-05:00', '-10:00'])
    expect(toBirthday(Date.parse(`1988-12-16T00:00:00${zone}`)), zone).toBe('1988-12-16')
  expect(toBirthday()).toBe('')
})

test('the day wheel goes back each time it is turned too far, and only "确定" changes the birthday', async () => {
  const birthday = ref('1990-06-30')
  const selected = () =>
    [...document.querySelectorAll('.van-picker-column__item--selected')].map((row) => row.textContent)
  await show(() => h(BirthdayPicker, bound(birthday)))
  await tap('1990-06-30')
  for (const _turn of [1, 2]) {
    await tap('31日')
    await vi.waitFor(() => expect(selected()).toEqual(['1990年', '06月', '30日']))
  }
  await tap('02月')
  expect(birthday.value).toBe('1990-06-30')
  await tap('确定')
  expect(birthday.value).toBe('1990-02-28')
})

test('the stepper stays within its limits and says when more was asked', async () => {
  const count = ref(2)
  const said: string[] = []
  const listeners = { onTooFew: () => said.push('few'), onTooMany: () => said.push('many') }
  await show(() => h(Stepper, { ...bound(count), max: 3, ...listeners }))
  const state = () => [box().value, count.value, said.splice(0).join()]
  await tap('增加')
  await tap('增加')
  expect(state()).toEqual(['3', 3, 'many'])
  await type('12a')
  expect(state()).toEqual(['12', 3, ''])
  await fire('focusout')
  expect(state()).toEqual(['3', 3, 'many'])
  await type('')
  expect(state()).toEqual(['', 1, ''])
  await fire('focusout')
  expect(state()).toEqual(['1', 1, 'few'])
})

test('a checkbox whose owner turns the change down stays as it was', async () => {
  const asked = vi.fn()
  await show(() => h(CheckLine, { modelValue: false, 'onUpdate:modelValue': asked }))
  box().click()
  await nextTick()
  expect([asked.mock.calls, box().checked]).toEqual([[[true]], false])
})

test('what is known of a person shows masked and is kept whole; what is typed is checked', async () => {
  const buyer = usePerson(BUYER_FIELDS)
  await show(() => h(PersonFields<keyof typeof BUYER_FIELDS>, { person: buyer }))
  expect(buyer.validate()).toBe(false)
  expect(buyer.keys.map((key) => buyer.fields[key].error)).toEqual([
    '*请输入本人电话号',
    '*请输入本人姓名',
    INVALID_IDENTITY,
  ])

  buyer.prefill({ phone: '13800001000', name: '王芳', identity: null })
  await nextTick()
  await type('110105194912310021')
  expect(buyer.fields.identity.error).toBe('')
  await fire('blur')
  expect([buyer.fields.identity.error, buyer.identityDetails.value]).toEqual([INVALID_IDENTITY, undefined])
  await type('110105-19491231-002X')
  expect([buyer.validate(), buyer.identityDetails.value]).toEqual([true, { sex: '女', birthDate: '1949-12-31' }])

  buyer.prefill({ identity: '110105194912310021' })
  await nextTick()
  expect(document.body.textContent).toMatch(/138\*{4}1000.*110105\*{8}0021/s)
  expect([buyer.validate(), buyer.fields.identity.value]).toEqual([true, '110105194912310021'])
})

test('who is known by a passport says their sex and birth date, which no number tells', async () => {
  const buyer = usePerson(BUYER_FIELDS)
  const asked = ['sex', 'birthday'].map((type, at) => ({ type, title: ['性别', '出生日期'][at], status: 1 }))
  const fields = useClientFields(
    () => asked,
    () => buyer,
  )
  await show(() => h(DerivedRows, { fields }))
  expect(document.querySelectorAll('[type=radio]')).toHaveLength(0)
  buyer.prefill({ identity: 'K1234567E' })
  await nextTick()
  expect(fields.findMissingDerivedField()?.title).toBe('性别')
  document.querySelectorAll<HTMLInputElement>('[type=radio]')[1].click()
  await vi.waitFor(() => tap('请选择出生日期'))
  await tap('确定')
  expect(fields.findMissingDerivedField()).toBeUndefined()
  expect(JSON.parse(await fields.uploadAndSerialize())[0].value).toBe(2)
})

test.each([
  ['买买提·艾力汗·阿不都热合曼', '买买提·艾力汗·阿不都热合曼', undefined],
  [' Anna  Maria•Smith ', 'Anna Maria·Smith', undefined],
  ['陈 志　远', '陈志远', undefined],
  ['王芳2', '王芳2', '姓名只能填写文字、空格和“·”'],
  ['王'.repeat(31), '王'.repeat(31), '姓名最多30个字'],
])('the legal name "%s" is kept whole', (typed, kept, fault) => {
  expect([normalizeName(typed), getNameError(typed)]).toEqual([kept, fault])
})
