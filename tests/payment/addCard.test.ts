/** The page on which the user adds a bank card. */

import { describe, expect, test } from 'vitest'
import { cleanAndTruncate } from '@/components/form/text'
import { CARD_FIELDS, getFieldError } from '@/pages/shoping/fastPayment/cardFields'
import { useAddCard } from '@/pages/shoping/fastPayment/useAddCard'
import { feedback } from '@/platform/feedback'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const { respond, loseResponse } = holdRequests()

describe('the form for a new card', () => {
  const getCardField = (name: string) => CARD_FIELDS.find(({ key }) => key === name)!

  test.each([
    ['买买提·艾力', true],
    ['Anna Maria Smith', true],
    ['王芳2', false],
    [' ', false],
  ])('the holder\'s name "%s" is valid: %s', (name, isValid) => {
    const nameField = getCardField('userName')
    const error = getFieldError(nameField, nameField.formatInput(name))
    expect(error === '').toBe(isValid)
  })

  test('the cursor stays after a digit that the user inserts in the middle of the card number', () => {
    const { maxLength, formatInput } = getCardField('cardNumber')
    const textWithNewDigit = '6222 90212 3456'
    const caretAfterNewDigit = '6222 9'.length
    expect(cleanAndTruncate(textWithNewDigit, caretAfterNewDigit, maxLength, formatInput)).toEqual({
      text: '6222 9021 2345 6',
      caret: caretAfterNewDigit,
    })
  })
})

/**
 * The tests first respond to `queryCardList`. The app loads the user's cards before it adds one, so that it can tell
 * which one is new if the response is lost.
 */
const NEW_CARD = {
  userName: '王小鹿',
  idCard: '11010119900307109X',
  telephone: '13800001111',
  cardNumber: '6222 0212 3456 7890 123',
}

test('the SMS code is sent with the card that it belongs to, even if the user has changed the form since', async () => {
  const { form, sendCode, addCard } = await runInPage(useAddCard)
  Object.assign(form.values, NEW_CARD)
  void sendCode()
  await respond('queryCardList', [])
  form.values.telephone = '13900002222'
  await respond('saveCardSendSms', 'thp1')
  void addCard('123456')
  expect(await respond('saveCardConfirm', null)).toMatchObject({ telephone: NEW_CARD.telephone, thpInfo: 'thp1' })
})

test('if the response about a new card is lost, the app finds the card in the list by its last digits', async () => {
  const { form, sendCode, addCard } = await runInPage(useAddCard)
  Object.assign(form.values, NEW_CARD)
  void sendCode()
  await respond('queryCardList', {}) // Anything but a list counts as an empty one.
  await respond('saveCardSendSms', 'thp1')
  void addCard('123456')
  const sentFields = await loseResponse('saveCardConfirm')
  expect(sentFields).toMatchObject({ smsCode: '123456', thpInfo: 'thp1' }) // The bank's reference for the SMS code.

  const invalidRows = [null, {}] // These must not break the search.
  await respond('queryCardList', [...invalidRows, { id: 9, cardNumber: '6222****0123' }])
  expect(feedback.toast?.text).toBe('添加成功')
})
