/*
 * Checks the pieces behind paying with a bank card and adding one: the fields sent to the bank,
 * the order read from the address, and the texts typed into the form. Most tests call plain
 * functions with plain values. Only the last one runs a composable in a page, and answers its
 * requests one by one in the order in which they are sent.
 */
import { expect, test } from 'vitest'
import { cleanAndTruncate } from '@/components/form/text'
import { cardFields, getFieldError } from '@/pages/shoping/fastPayment/cardFields'
import { toCodeFields, toPayFields, readPayInfo } from '@/pages/shoping/fastPayment/payInfo'
import { useBinding } from '@/pages/shoping/fastPayment/useBinding'
import { feedback } from '@/platform/feedback'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

/**
 * Requests stay open until a test answers them by name. `loseResponse` lets one fail, and returns
 * the fields that were sent.
 */
const { respond, loseResponse } = holdRequests()

const order = { orderNO: 'N1', orderId: 5, promoteId: 3 }
const card = { agreeId: 'a', payType: 7 }
// The names and fields depend on `businessType`. For content, `orderNO` is sent as `orderCode`,
// while goods keep `orderNO` and drop `orderId`. For an offline class, the sent `type` is the
// `orderType` 2, not the `type` 3, and a missing `promoteId` becomes an empty string.
test.each([
  ['content', { ...order, businessType: 1, type: 1 }, { ...card, orderCode: 'N1', orderId: 5, promoteId: 3, type: 1 }],
  [
    'an offline class',
    { businessType: 2, orderCode: 'N1', orderId: 5, type: 3, orderType: 2 },
    { ...card, orderCode: 'N1', orderId: 5, promoteId: '', type: 2 },
  ],
  ['goods', { ...order, businessType: 3, type: 9 }, { ...card, orderNO: 'N1', promoteId: 3 }],
  ['an exam', { ...order, businessType: 4, type: 10 }, { ...card, orderNO: 'N1' }],
] as const)('the bank hears of %s in its own words', (_, info, body) => expect(toCodeFields(info, 'a')).toEqual(body))

test('only an offline class is confirmed with how it was signed up for', () => {
  const info = { businessType: 2, orderCode: 'N1', strategyId: 35, signUpType: 2 } as const
  const code = { ...card, orderCode: 'N1', smsCode: '1', thpinfo: 't' }
  // Both calls get the same `strategyId` and `signUpType`, but only type 3 passes them on.
  expect(([1, 3] as const).map((type) => toPayFields({ ...info, type }, 'a', '1', 't'))).toEqual([
    { ...code, type: 1 },
    { ...code, type: 3, strategyId: 35, signUpType: 2 },
  ])
})

// The last text is valid JSON, but "constructor" is a name that plain objects inherit, so a simple
// lookup by `businessType` would find something.
test.each([undefined, '{"orderNO":', 'null', '{"businessType":1}', '{"businessType":"constructor","orderNO":"N1"}'])(
  'an address with the order %s has nothing to pay',
  (text) => expect(readPayInfo(text)).toBeUndefined(),
)

test.each([
  ['买买提·艾力', true],
  ['Anna Maria Smith', true],
  ['王芳2', false],
  [' ', false],
])('a card may belong to "%s": %s', (name, accepted) => {
  // The tests rely on the order of `cardFields`: the holder comes first, and the card number
  // third.
  const [holder] = cardFields
  expect(getFieldError(holder, holder.clean(name)) === '').toBe(accepted)
})

test('a digit that is missing in the middle of a card number goes in where the cursor stands', () => {
  const { maxLength: length, clean } = cardFields[2]
  // The 9 was just typed, so the cursor is at 6. The 13 digits are grouped again as 4, 4, 4 and 1,
  // and the cursor stays behind the 9: five digits and one space.
  expect(cleanAndTruncate('6222 90212 3456', 6, length, clean)).toEqual({ text: '6222 9021 2345 6', caret: 6 })
})

test('a card whose answer was lost is found by the end of its number, also among odd rows', async () => {
  const { texts, sendCode, bind } = await runInPage(useBinding)
  const card = { userName: '王小鹿', idCard: '11010119900307109X', telephone: '13800001111' }
  Object.assign(texts, { ...card, cardNumber: '6222 0212 3456 7890 123' })
  // Not awaited, because it waits for the two responses below.
  void sendCode()
  await respond('queryCardList', {})
  await respond('saveCardSendSms', 'thp1')
  void bind('123456')
  expect(await loseResponse('saveCardConfirm')).toMatchObject({ smsCode: '123456', thpInfo: 'thp1' })
  // The typed number ends in 0123, like the last row. The rows before it have no number, and must
  // be skipped without an error.
  await respond('queryCardList', [null, {}, { id: 9, cardNumber: '6222****0123' }])
  expect(feedback.toast?.text).toBe('添加成功')
})
