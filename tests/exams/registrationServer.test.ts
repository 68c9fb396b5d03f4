/** How the mock server handles the registration for exams. */

import { describe, expect, test } from 'vitest'
import { EXAM_STATE, ORDER_OUTCOME } from '@/apis/records/exams'
import { Database } from '../../server/core/database'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { requireExam } from '../../server/database/exams/exams'
import { expireExamOrder } from '../../server/database/exams/registrations'
import { addCheckCharacter, findIdentity } from '../../server/database/training/identities'
import { createApiClient } from '../support/apiClient'
import { payUnpaidExamOrder } from './payUnpaidExamOrder'

const ONLINE_EXAM_ID = 1
/**
 * This item is not part of the on-site exam, so an order for that exam must not contain it.
 */
const ONLINE_ITEM_ID = 11

const ON_SITE_EXAM_ID = 2

/** The items of the on-site exam. The main user has already bought the first one. */
const BOUGHT_ITEM = { id: 21, price: 360 }
const NUTRITION_ITEM = { id: 22, price: 399.9 }
const COMMUNICATION_ITEM = { id: 23, price: 420 }

/**
 * The whole response to an order while another one is unpaid. It contains no `orderCode`.
 */
const NO_NEW_ORDER = { userOrder: ORDER_OUTCOME.HAS_UNPAID_ORDER }

/** A complete form for two items, with the identity of the main user. */
function createForm(db: Database, overrides = {}) {
  // The identity is that of the main user, whoever sends the form. A test with another user has to
  // override `name` and `idNumber`.
  const { name, idCard } = findIdentity(db, getSeedUser(db, 'main').userId)!
  // Every configured field needs an entry, because the server rejects a form without them as
  // incomplete. The value itself can be any text here.
  const configuredFields = requireExam(ON_SITE_EXAM_ID).configuredFields.map((field) => ({ ...field, value: 'x' }))
  // The price fits the two default items: 399.9 + 420 = 819.9. A test that orders a single item
  // therefore overrides `itemIds` and `payPrice` together.
  return {
    certExamId: ON_SITE_EXAM_ID,
    name,
    idNumber: idCard,
    address: '北京市青山路1号',
    defaultContactInfo: '13900000000',
    clientSetting: JSON.stringify(configuredFields),
    itemIds: `${NUTRITION_ITEM.id},${COMMUNICATION_ITEM.id}`,
    payPrice: NUTRITION_ITEM.price + COMMUNICATION_ITEM.price,
    ...overrides,
  }
}

test.each<{ user: SeedUserKey; situation: string; state: keyof typeof EXAM_STATE }>([
  { user: 'main', situation: 'has a valid voucher', state: 'OPEN' },
  { user: 'customer', situation: 'has no voucher', state: 'OPEN_WITHOUT_VOUCHER' },
  { user: 'teamLeader', situation: 'has paid', state: 'REGISTERED' },
  { user: 'passedExaminee', situation: 'has passed', state: 'PASSED' },
  { user: 'certifiedExaminee', situation: 'has claimed the certificate', state: 'CERTIFIED' },
])('for a user who $situation, the online exam is in the state $state', async ({ user, state }) => {
  const exam = await createApiClient(user)('examRegistrationDetail', { certExamId: ONLINE_EXAM_ID })
  expect(exam.examState).toBe(EXAM_STATE[state])
})

describe('rejected orders', () => {
  // Each case spoils one aspect of a form that is otherwise valid. The outdated price of 819 is
  // only 0.9 below the right sum of 819.9, and the item that is already bought comes with its
  // right price, so that the price can't be the reason for the rejection. `[object Object]` is the
  // text that JavaScript makes of an object that was not serialized.
  test.each([
    { reason: 'with an outdated price', overrides: { payPrice: 819 }, message: '价格已变化' },
    {
      reason: 'for an item that the user has already bought',
      overrides: { itemIds: BOUGHT_ITEM.id, payPrice: BOUGHT_ITEM.price },
      message: '已报名',
    },
    { reason: 'for an item of another exam', overrides: { itemIds: ONLINE_ITEM_ID }, message: '不存在' },
    { reason: 'without an address', overrides: { address: '' }, message: '不完整' },
    { reason: 'without the configured fields', overrides: { clientSetting: '[]' }, message: '不完整' },
    { reason: 'with fields that are not JSON', overrides: { clientSetting: '[object Object]' }, message: '格式有误' },
  ])('the server rejects an order $reason', async ({ overrides, message }) => {
    const db = new Database()
    // The client and `createForm` have to share one database, because the form takes the identity
    // from it.
    const callApi = createApiClient('main', db)
    await expect(callApi('examRegistrationOrder', createForm(db, overrides))).rejects.toThrow(message)
  })
})

test('an exam with several items stays open until the user has bought all of them', async () => {
  const db = new Database()
  const callApi = createApiClient('main', db)
  async function buyItem({ id, price }: typeof NUTRITION_ITEM) {
    await callApi('examRegistrationOrder', createForm(db, { itemIds: id, payPrice: price }))
    // The payment has to come before the next purchase, since an unpaid order would prevent a new
    // one.
    payUnpaidExamOrder(db, 'main')
  }
  // Asks the server again on each call, so that the state reflects the latest payment.
  const getState = async () => (await callApi('examRegistrationDetail', { certExamId: ON_SITE_EXAM_ID })).examState

  // The main user already owns `BOUGHT_ITEM`, so two items are left.
  await buyItem(NUTRITION_ITEM)
  expect(await getState()).toBe(EXAM_STATE.OPEN)
  await buyItem(COMMUNICATION_ITEM)
  expect(await getState()).toBe(EXAM_STATE.REGISTERED)
})

test('a user with an unpaid order gets no second one', async () => {
  const db = new Database()
  const callApi = createApiClient('main', db)
  await callApi('examRegistrationOrder', createForm(db))
  // The second order is not an error: the call resolves, and its result tells that an unpaid order
  // exists.
  expect(await callApi('examRegistrationOrder', createForm(db))).toEqual(NO_NEW_ORDER)
})

test('an expired order cannot be paid, and prevents a new one until it is canceled', async () => {
  const db = new Database()
  const callApi = createApiClient('main', db)
  const { orderCode } = await callApi('examRegistrationOrder', createForm(db))
  expireExamOrder(db, getSeedUser(db, 'main').userId)
  // The request names no order. The server still returns the expired one, with no time left.
  expect(await callApi('examRegistrationPayDetail')).toMatchObject({ orderCode, surplusTime: 0 })
  await expect(callApi('examRegistrationAliPay', { orderCode })).rejects.toThrow('已关闭')
  // The expiry alone does not free the user, because the expired order still counts as unpaid.
  expect(await callApi('examRegistrationOrder', createForm(db))).toEqual(NO_NEW_ORDER)

  await callApi('examRegistrationCancelOrder', { orderCode })
  const newOrder = await callApi('examRegistrationOrder', createForm(db))
  // A prevented order has no `orderCode`, so a string here shows that a new order exists.
  expect(newOrder.orderCode).toEqual(expect.any(String))
})

test('the server remembers the name in a paid order, but not the name in a canceled one', async () => {
  const MISSPELLED_NAME = '苏小曼'
  const CORRECT_NAME = '苏小满'
  const db = new Database()
  const callApi = createApiClient('newcomer', db)
  const getKnownName = async () => (await callApi('examRegistrationPreCheck', { certExamId: ON_SITE_EXAM_ID })).realName
  // The argument has 17 characters, and the function adds the check character as the last one.
  const idNumber = addCheckCharacter('11010119900307102') // The server doesn't know this number yet.
  // Overrides both parts of the identity, because the form would otherwise carry that of the main
  // user.
  const register = (name: string) => callApi('examRegistrationOrder', createForm(db, { name, idNumber }))

  const { orderCode } = await register(MISSPELLED_NAME)
  // Without this cancellation, the order with the correct name would be turned down because of the
  // unpaid one.
  await callApi('examRegistrationCancelOrder', { orderCode })
  // The name must not be stored when the order is created, but only once it is paid.
  expect(await getKnownName()).toBeUndefined()
  await register(CORRECT_NAME)
  payUnpaidExamOrder(db, 'newcomer')
  expect(await getKnownName()).toBe(CORRECT_NAME)
})
