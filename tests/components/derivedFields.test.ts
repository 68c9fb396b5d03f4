import { expect, test, vi } from 'vitest'
import { h, nextTick } from 'vue'
import DerivedRows from '@/components/form/organizerFields/DerivedRows.vue'
import { useOrganizerFields } from '@/components/form/organizerFields/useOrganizerFields'
import { BUYER_FIELDS, usePerson } from '@/components/form/person/usePerson'
import { getButton, hasButton, renderOnPage } from '../support/renderOnPage'

const IN_USE = 1
const PASSPORT_NUMBER = 'K1234567E'

/** The server's code for 女. */
const FEMALE = 2

/** Renders the rows for sex and birth date. They are read from the ID number, and only asked for if that fails. */
async function renderRows() {
  const buyer = usePerson(BUYER_FIELDS)
  const configuredFields = [
    { type: 'sex', title: '性别', status: IN_USE },
    { type: 'birthday', title: '出生日期', status: IN_USE },
  ]
  const fields = useOrganizerFields(
    () => configuredFields,
    () => buyer,
  )
  await renderOnPage(() => h(DerivedRows, { fields }))
  return { buyer, fields }
}

test('the form asks for sex and birth date if they can’t be read from the number, as with a passport', async () => {
  const { buyer, fields } = await renderRows()
  const getSexButtons = () => document.querySelectorAll<HTMLInputElement>('[type=radio]')
  expect(getSexButtons(), 'nothing is asked before there is a number').toHaveLength(0)

  buyer.prefill({ identity: PASSPORT_NUMBER })
  await nextTick()
  expect(fields.derived.findMissing()?.title).toBe('性别')
  const [_maleButton, femaleButton] = getSexButtons()
  femaleButton.click()
  // The date picker is loaded on demand, which can be slow while other tests are running.
  await vi.waitFor(() => expect(hasButton('请选择出生日期')).toBe(true), { timeout: 10_000 })
  getButton('请选择出生日期').click()
  await nextTick()
  getButton('确定').click()
  await nextTick()
  expect(fields.derived.findMissing()).toBeUndefined()

  const [sexField, birthdayField] = JSON.parse(await fields.uploadAndSerialize())
  expect(sexField.value).toBe(FEMALE)
  expect(birthdayField.value).toMatch(/^\d{4}-01-01$/) // Without a birthday, the picker starts on a January 1.
})
