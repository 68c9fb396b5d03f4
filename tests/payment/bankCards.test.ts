/*
 * Checks how order data and the user's input become requests to the bank. The first tests call
 * plain functions with sample data: the fields for an SMS code and for a payment, the parsing of
 * an order, and the input rules of the card form. The last two run `useAddCard` in a page while
 * its requests are held, so that the test decides when an answer arrives or gets lost. There the
 * answers must follow the order in which the app asks: card list, SMS code, confirmation.
 */
import { describe, expect, test } from 'vitest'
import { cleanAndTruncate } from '@/components/form/text'
import { CARD_FIELDS, getFieldError } from '@/pages/shoping/fastPayment/cardFields'
import { readPayInfo, toSmsCodeFields, toPayFields, type PayInfo } from '@/pages/shoping/fastPayment/payInfo'
import { useAddCard } from '@/pages/shoping/fastPayment/useAddCard'
import { feedback } from '@/platform/feedback'
import { BUSINESS_TYPE, PAY_METHOD, ORDER_TYPE } from '@/services/purchase'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const { respond, loseResponse } = holdRequests()

const ORDER_NO = 'N1'
/** The bank's reference for the user's card. */
const AGREE_ID = 'a'
/** The fields of every request to the bank. */
const COMMON_REQUEST_FIELDS = { agreeId: AGREE_ID, payType: PAY_METHOD.CARD }

describe('the fields of the request for an SMS code', () => {
  const order = { orderNO: ORDER_NO, orderId: 5, promoteId: 3 }

  // `toEqual` compares the whole object, so each row also proves which fields are left out: goods
  // send no `orderId`, and an exam sends no `promoteId` either. Keys that are `undefined` count as
  // absent, but the empty `promoteId` of a class must be there as a string.
  test.each<{ product: string; payInfo: PayInfo; fields: object }>([
    {
      product: 'content',
      payInfo: { ...order, businessType: BUSINESS_TYPE.GENERAL, type: ORDER_TYPE.CONTENT },
      fields: { orderCode: ORDER_NO, orderId: 5, promoteId: 3, type: ORDER_TYPE.CONTENT },
    },
    {
      // A class has an `orderCode` instead of an `orderNO`, and its `orderType` is sent as the type.
      product: 'a class',
      payInfo: {
        businessType: BUSINESS_TYPE.CLASS,
        orderCode: ORDER_NO,
        orderId: 5,
        type: ORDER_TYPE.CLASS,
        orderType: 2,
      },
      fields: { orderCode: ORDER_NO, orderId: 5, promoteId: '', type: 2 },
    },
    {
      product: 'goods',
      payInfo: { ...order, businessType: BUSINESS_TYPE.SHOP, type: ORDER_TYPE.GOODS },
      fields: { orderNO: ORDER_NO, promoteId: 3 },
    },
    {
      product: 'an exam',
      payInfo: { ...order, businessType: BUSINESS_TYPE.EXAM, type: ORDER_TYPE.EXAM },
      fields: { orderNO: ORDER_NO },
    },
  ])('for $product', ({ payInfo, fields }) => {
    expect(toSmsCodeFields(payInfo, AGREE_ID)).toEqual({ ...COMMON_REQUEST_FIELDS, ...fields })
  })
})

test('only the payment for a class includes strategyId and signUpType', () => {
  const payInfo: PayInfo = { businessType: BUSINESS_TYPE.CLASS, orderCode: ORDER_NO, strategyId: 35, signUpType: 2 }
  const smsCode = '1'
  const thpinfo = 't' // The bank's reference for the SMS code.
  const expectedFields = { ...COMMON_REQUEST_FIELDS, orderCode: ORDER_NO, smsCode, thpinfo }
  // The business type is that of a class in both calls below. Only `type` changes, so this alone
  // must decide whether the two extra fields are sent.
  const buildFields = (type: PayInfo['type']) =>
    toPayFields({ ...payInfo, type }, { agreeId: AGREE_ID, smsCode, thpinfo })
  expect(buildFields(ORDER_TYPE.CLASS)).toEqual({
    ...expectedFields,
    type: ORDER_TYPE.CLASS,
    strategyId: 35,
    signUpType: 2,
  })
  expect(buildFields(ORDER_TYPE.CONTENT)).toEqual({ ...expectedFields, type: ORDER_TYPE.CONTENT })
})

// The text 'null' is valid JSON but has no properties to read. Plain objects inherit a key named
// "constructor", so a bare lookup in a table of business types would find something for it.
test.each([
  { problem: 'is missing', text: undefined },
  { problem: 'is cut off', text: '{"orderNO":' },
  { problem: 'is null', text: 'null' },
  { problem: 'has no order number', text: '{"businessType":1}' },
  { problem: 'has an unknown business type', text: '{"businessType":"constructor","orderNO":"N1"}' },
])('the card page rejects an order that $problem', ({ text }) => {
  expect(readPayInfo(text)).toBeUndefined()
})

describe('the form for a new card', () => {
  const getCardField = (name: string) => CARD_FIELDS.find(({ key }) => key === name)!

  test.each([
    ['买买提·艾力', true],
    ['Anna Maria Smith', true],
    ['王芳2', false],
    [' ', false],
  ])('the holder\'s name "%s" is valid: %s', (name, isValid) => {
    const nameField = getCardField('userName')
    // The name is formatted before it is checked, so a row covers both steps. An empty message
    // means that the name is valid.
    const error = getFieldError(nameField, nameField.formatInput(name))
    expect(error === '').toBe(isValid)
  })

  test('the cursor stays after a digit that the user inserts in the middle of the card number', () => {
    const { maxLength, formatInput } = getCardField('cardNumber')
    // The caret stands after the inserted 9, which is the fifth digit. Regrouping the 13 digits by
    // fours moves the later spaces, but the fifth digit still ends at position 6.
    expect(cleanAndTruncate('6222 90212 3456', 6, maxLength, formatInput)).toEqual({
      text: '6222 9021 2345 6',
      caret: 6,
    })
  })
})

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
  // The form changes after `sendCode` has started and before 'thp1' arrives. If `addCard` read the
  // form again, the code for 13800001111 would be sent with 13900002222.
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
  expect(sentFields).toMatchObject({ smsCode: '123456', thpInfo: 'thp1' })

  const invalidRows = [null, {}] // These must not break the search.
  // The new card's 19 digits end in 0123, like the masked number of the last row. The list was
  // empty before, so this row can only be the new card.
  await respond('queryCardList', [...invalidRows, { id: 9, cardNumber: '6222****0123' }])
  expect(feedback.toast?.text).toBe('添加成功')
})
