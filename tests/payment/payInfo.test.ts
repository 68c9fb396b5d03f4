/** The order for which the page for bank cards asks for money, and the fields of its requests to the bank. */

import { describe, expect, test } from 'vitest'
import { readPayInfo, toSmsCodeFields, toPayFields, type PayInfo } from '@/pages/shoping/fastPayment/payInfo'
import { BUSINESS_TYPE, PAY_METHOD, ORDER_TYPE } from '@/services/purchase'

const ORDER_NO = 'N1'

/** The bank's reference for the user's card. */
const AGREE_ID = 'a'

/** The fields of every request to the bank. */
const COMMON_REQUEST_FIELDS = { agreeId: AGREE_ID, payType: PAY_METHOD.CARD }

describe('requests for an SMS code', () => {
  const order = { orderNO: ORDER_NO, orderId: 5, promoteId: 3 }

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
  ])('the request for an SMS code contains the fields for $product', ({ payInfo, fields }) => {
    expect(toSmsCodeFields(payInfo, AGREE_ID)).toEqual({ ...COMMON_REQUEST_FIELDS, ...fields })
  })
})

test('only the payment for a class includes strategyId and signUpType', () => {
  const payInfo: PayInfo = { businessType: BUSINESS_TYPE.CLASS, orderCode: ORDER_NO, strategyId: 35, signUpType: 2 }
  const smsCode = '1'
  const thpinfo = 't' // The bank's reference for the SMS code.
  const expectedFields = { ...COMMON_REQUEST_FIELDS, orderCode: ORDER_NO, smsCode, thpinfo }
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

test.each([
  { problem: 'is missing', text: undefined },
  { problem: 'is cut off', text: '{"orderNO":' },
  { problem: 'is null', text: 'null' },
  { problem: 'has no order number', text: '{"businessType":1}' },
  // Every object has a property with this name, so a simple look-up would find one.
  { problem: 'has an unknown business type', text: '{"businessType":"constructor","orderNO":"N1"}' },
])('the card page rejects an order that $problem', ({ text }) => {
  expect(readPayInfo(text)).toBeUndefined()
})
