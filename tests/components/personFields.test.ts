import { expect, test, vi } from 'vitest'
import { h, nextTick } from 'vue'
import DerivedRows from '@/components/form/organizerFields/DerivedRows.vue'
import { useOrganizerFields } from '@/components/form/organizerFields/useOrganizerFields'
import PersonFields from '@/components/form/person/PersonFields.vue'
import { BUYER_FIELDS, INVALID_IDENTITY, usePerson } from '@/components/form/person/usePerson'
import { getButton, hasButton, renderOnPage, dispatchOnInput, replaceText } from '../support/renderOnPage'

const IDENTITY = '11010519491231002X'
const IDENTITY_WITH_WRONG_CHECK_CHARACTER = '110105194912310021'
const PASSPORT = 'K1234567E'

async function renderBuyer() {
  const buyer = usePerson(BUYER_FIELDS)
  await renderOnPage(() => h(PersonFields<keyof typeof BUYER_FIELDS>, { person: buyer }))
  return buyer
}

test('shows an error at each empty field', async () => {
  const buyer = await renderBuyer()
  expect(buyer.validate()).toBe(false)
  expect(buyer.fields.phone.error).toBe('*请输入本人电话号')
  expect(buyer.fields.name.error).toBe('*请输入本人姓名')
  expect(buyer.fields.identity.error).toBe(INVALID_IDENTITY)
})

test('validates a typed identity number when the user leaves the field', async () => {
  const buyer = await renderBuyer()
  buyer.prefill({ phone: '13800001000', name: '王芳', identity: null })
  await nextTick()
  await replaceText(IDENTITY_WITH_WRONG_CHECK_CHARACTER)
  expect(buyer.fields.identity.error).toBe('')
  await dispatchOnInput('blur')
  expect(buyer.fields.identity.error).toBe(INVALID_IDENTITY)
  expect(buyer.identityDetails.value).toBeUndefined()

  await replaceText('110105-19491231-002X')
  expect(buyer.fields.identity.value).toBe(IDENTITY)
  expect(buyer.validate()).toBe(true)
  expect(buyer.identityDetails.value).toEqual({ sex: '女', birthDate: '1949-12-31' })
})

test('masks what the server knows, and accepts it even with a wrong check character', async () => {
  const buyer = await renderBuyer()
  buyer.prefill({ phone: '13800001000', name: '王芳', identity: IDENTITY_WITH_WRONG_CHECK_CHARACTER })
  await nextTick()
  expect(document.body.textContent).toContain('138****1000')
  expect(document.body.textContent).toContain('110105********0021')
  expect(buyer.fields.identity.value).toBe(IDENTITY_WITH_WRONG_CHECK_CHARACTER)
  expect(buyer.validate()).toBe(true)
})

test('asks for sex and birth date if the server knows a passport number', async () => {
  const buyer = usePerson(BUYER_FIELDS)
  const configuredFields = [
    { type: 'sex', title: '性别', status: 1 },
    { type: 'birthday', title: '出生日期', status: 1 },
  ]
  const fields = useOrganizerFields(
    () => configuredFields,
    () => buyer,
  )
  const getRadioButtons = () => document.querySelectorAll<HTMLInputElement>('[type=radio]')
  await renderOnPage(() => h(DerivedRows, { fields }))
  expect(getRadioButtons()).toHaveLength(0)

  buyer.prefill({ identity: PASSPORT })
  await nextTick()
  expect(fields.derived.findMissing()?.title).toBe('性别')
  const [, femaleButton] = getRadioButtons()
  femaleButton.click()
  // The picker's code is loaded on demand, which may take a while on a busy computer.
  await vi.waitFor(() => expect(hasButton('请选择出生日期')).toBe(true), { timeout: 10_000 })
  getButton('请选择出生日期').click()
  await nextTick()
  getButton('确定').click()
  await nextTick()
  expect(fields.derived.findMissing()).toBeUndefined()
  const [sexField] = JSON.parse(await fields.uploadAndSerialize())
  const FEMALE = 2
  expect(sexField.value).toBe(FEMALE)
})
