import { expect, test, vi } from 'vitest'
import { h, nextTick } from 'vue'
import DerivedRows from '@/components/form/organizerFields/DerivedRows.vue'
import { useOrganizerFields } from '@/components/form/organizerFields/useOrganizerFields'
import { BUYER_FIELDS, usePerson } from '@/components/form/person/usePerson'
import { getButton, hasButton, renderOnPage } from '../support/renderOnPage'

const IN_USE = 1
const PASSPORT_NUMBER = 'K1234567E'

/** Renders the rows for sex and birth date. */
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

test('asks for sex and birth date if they can’t be read from the number, as with a passport', async () => {
  const { buyer, fields } = await renderRows()
  const getSexButtons = () => document.querySelectorAll<HTMLInputElement>('[type=radio]')
  expect(getSexButtons()).toHaveLength(0)

  buyer.prefill({ identity: PASSPORT_NUMBER })
  await nextTick()
  expect(fields.derived.findMissing()?.title).toBe('性别')
  const [, femaleButton] = getSexButtons() // The buttons are 男 and 女.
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
