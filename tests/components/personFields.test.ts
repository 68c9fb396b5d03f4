/*
 * Fills in the buyer form and checks its messages, its masking and what it reads from an ID
 * number. `renderBuyer` returns the same object that the mounted component works on, so a test can
 * type into the page and read the fields, or call `prefill` and `validate` and read the page.
 * Values from the server are treated more leniently than typed ones.
 */
import { describe, expect, test } from 'vitest'
import { h, nextTick } from 'vue'
import PersonFields from '@/components/form/person/PersonFields.vue'
import { BUYER_FIELDS, usePerson } from '@/components/form/person/usePerson'
import { renderOnPage, dispatchOnInput, replaceText } from '../support/renderOnPage'

/**
 * An ID number consists of the region, the birth date, a serial number (odd for men, even for women) and a check
 * character.
 */
const ID_NUMBER = '11010519491231002X'
/**
 * Differs from `ID_NUMBER` in the last character alone, so region, date and serial number remain
 * plausible and only the check character can be at fault.
 */
const ID_NUMBER_WITH_WRONG_CHECK_CHARACTER = '110105194912310021'
const INVALID_ID_NUMBER_MESSAGE = '*身份证号码格式不正确'

async function renderBuyer() {
  const buyer = usePerson(BUYER_FIELDS)
  await renderOnPage(() => h(PersonFields<keyof typeof BUYER_FIELDS>, { person: buyer }))
  return buyer
}

test('the form shows an error at each empty field', async () => {
  const buyer = await renderBuyer()
  expect(buyer.validate()).toBe(false)
  // `validate` answers at once, but its messages reach the document with the next render.
  await nextTick()
  expect(document.body.textContent).toContain('*请输入本人电话号')
  expect(document.body.textContent).toContain('*请输入本人姓名')
  expect(document.body.textContent).toContain(INVALID_ID_NUMBER_MESSAGE)
})

describe('if the server knows only the phone number and the name', () => {
  /** The known fields are shown as text, so the field for the ID number is the only input. */
  async function renderIdNumberField() {
    const buyer = await renderBuyer()
    // `null` means that the server has no ID number, so this field remains open for input.
    buyer.prefill({ phone: '13800001000', name: '王芳', identity: null })
    await nextTick()
    return buyer
  }

  test('a typed ID number is validated when the user leaves the field', async () => {
    const buyer = await renderIdNumberField()
    await replaceText(ID_NUMBER_WITH_WRONG_CHECK_CHARACTER)
    // No error while the user is still typing, although the number is already complete and wrong.
    expect(buyer.fields.identity.error).toBe('')
    await dispatchOnInput('blur')
    expect(buyer.fields.identity.error).toBe(INVALID_ID_NUMBER_MESSAGE)
    expect(buyer.identityDetails.value).toBeUndefined()
  })

  test('the form removes hyphens from an ID number, and reads sex and birth date from it', async () => {
    const buyer = await renderIdNumberField()
    await replaceText('110105-19491231-002X')
    expect(buyer.fields.identity.value).toBe(ID_NUMBER)
    expect(buyer.validate()).toBe(true)
    // Read from 110105 19491231 002 X: the middle part is the date, and the serial number 002 is
    // even, hence a woman.
    expect(buyer.identityDetails.value).toEqual({ sex: '女', birthDate: '1949-12-31' })
  })
})

test('the form masks what the server knows, and accepts it even with a wrong check character', async () => {
  const buyer = await renderBuyer()
  buyer.prefill({ phone: '13800001000', name: '王芳', identity: ID_NUMBER_WITH_WRONG_CHECK_CHARACTER })
  await nextTick()
  expect(document.body.textContent).toContain('138****1000')
  expect(document.body.textContent).toContain('110105********0021')
  // The mask affects the display alone. The field keeps the full number.
  expect(buyer.fields.identity.value).toBe(ID_NUMBER_WITH_WRONG_CHECK_CHARACTER)
  // The same number is refused when typed, so validation has to know where a value came from.
  expect(buyer.validate()).toBe(true)
})
