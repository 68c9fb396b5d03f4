/*
 * Runs exam registrations and formal papers against the mock server through API clients, without
 * any pages. A test that needs several steps creates one `Database` and passes it to its client,
 * so that both see the same state. Between calls it changes that database directly, for example to
 * pay an order, let it expire or close the exam. The next call then shows how the server reacts.
 */
import { expect, test } from 'vitest'
import { getHonors } from '../../server/database/circle/honors'
import { Database } from '../../server/core/database'
import { closeFormalExam, expireExamOrder, findUnpaidOrder } from '../../server/database/exams/candidates'
import { examOf } from '../../server/database/exams/exams'
import { payOrder } from '../../server/database/payment/orders'
import { findIdentity, addCheckCharacter } from '../../server/database/training/identities'
import { createApiClient } from '../support/apiClient'

/**
 * Builds an order for exam 2 that the server accepts, with both items at 399.9 + 420 = 819.9 yuan.
 * `changes` is spread last, so a test names only what differs from the valid order.
 */
function orderFor(db: Database, changes = {}) {
  const { name, idCard } = findIdentity(db, 1001)!
  return {
    certExamId: 2,
    name,
    idNumber: idCard,
    address: '北京市青山路1号',
    defaultContactInfo: '13900000000',
    clientSetting: JSON.stringify(examOf(2).fields.map((field) => ({ ...field, value: 'x' }))),
    itemIds: '22,23',
    payPrice: 819.9,
    ...changes,
  }
}

// All rows ask about the same exam, so the differences in state come from the members.
test.each([
  [0, 1],
  [2, 2],
  [1, 3],
  [10, 4],
  [11, 5],
])('member %i is in state %i', async (member, examState) => {
  expect(await createApiClient(member)('examRegistrationDetail', { certExamId: 1 })).toMatchObject({ examState })
})

// The price has to match exactly: 819 instead of 819.9 is refused. '[]' is valid JSON but lacks
// the required fields, while '[object Object]' can't be parsed at all.
test.each([
  [{ payPrice: 819 }, '价格已变化'],
  [{ itemIds: '21', payPrice: 360 }, '已报名'],
  [{ itemIds: '11' }, '不存在'],
  [{ address: '' }, '不完整'],
  [{ clientSetting: '[]' }, '不完整'],
  [{ clientSetting: '[object Object]' }, '格式有误'],
])('an order with %j is refused', async (changes, words) => {
  const db = new Database()
  await expect(createApiClient('main', db)('examRegistrationOrder', orderFor(db, changes))).rejects.toThrow(words)
})

test('an exam with several subjects stays open until all of them are bought', async () => {
  const db = new Database()
  const callApi = createApiClient('main', db)
  const states = []
  for (const itemIds of ['22', '23']) {
    await callApi('examRegistrationOrder', orderFor(db, { itemIds, payPrice: itemIds === '22' ? 399.9 : 420 }))
    // The first order has to be paid before the loop continues, because a second order beside an
    // open one isn't created.
    payOrder(db, findUnpaidOrder(db, 1001)!)
    states.push((await callApi('examRegistrationDetail', { certExamId: 2 })).examState)
  }
  // State 1 after the first subject means that the exam is still open, and 3 follows once both are
  // paid.
  expect(states).toEqual([1, 3])
})

test('one order is open at a time; once its time is up it can only be cancelled, and blocks no other', async () => {
  const db = new Database()
  const callApi = createApiClient('main', db)
  const { orderCode } = await callApi('examRegistrationOrder', orderFor(db))
  // The repeated order doesn't throw. It returns `userOrder` in place of a new order code.
  expect(await callApi('examRegistrationOrder', orderFor(db))).toEqual({ userOrder: 1 })

  expireExamOrder(db, 1001)
  expect(await callApi('examRegistrationPayDetail')).toMatchObject({ orderCode, surplusTime: 0 })
  await expect(callApi('examRegistrationAliPay', { orderCode })).rejects.toThrow('已关闭')
  // This order succeeds before the expired one is cancelled. Cancelling the old one afterwards
  // must leave the new one unpaid and open, which the last line checks.
  const second = await callApi('examRegistrationOrder', orderFor(db))
  await callApi('examRegistrationCancelOrder', { orderCode })
  expect(findUnpaidOrder(db, 1001)?.orderNo).toBe(second.orderCode)
})

test('a name is known once it has paid, and not by an order that was given up', async () => {
  const db = new Database()
  const callApi = createApiClient('newcomer', db)
  const known = async () => (await callApi('examRegistrationPreCheck', { certExamId: 2 })).realName
  // The 17 digits lack the final check character of an ID number, which is computed here.
  const idNumber = addCheckCharacter('11010119900307102')
  const sign = (name: string) => callApi('examRegistrationOrder', orderFor(db, { name, idNumber }))
  const { orderCode } = await sign('苏小曼')
  expect(await known()).toBeUndefined()
  await callApi('examRegistrationCancelOrder', { orderCode })
  // The two names differ in their last character, so the final check shows which order the known
  // name came from.
  await sign('苏小满')
  payOrder(db, findUnpaidOrder(db, 1016)!)
  expect(await known()).toBe('苏小满')
})

test('the formal paper opens with the payment, is graded, and only a pass brings the certificate', async () => {
  const db = new Database()
  const callApi = createApiClient('unpaidExaminee', db)
  async function sit(rightOnes: number) {
    // Without `reStartExam`, a second attempt would get only `{ state: 2 }`, as checked below
    // after the failure.
    const { titleList } = await callApi('practiceCertExamGetPaper', { type: 2, reStartExam: 1 })
    // The first `rightOnes` questions get their right answers and the others stay empty, so 5 of
    // 10 give a score of 50.
    const answers = titleList!.map((one, place) => ({
      questionTitleId: one.id,
      userAnswers: place < rightOnes ? JSON.parse(one.answers!) : [],
    }))
    await callApi('practiceCertSubmitExamPaper', { type: 2, userSubmitExamList: JSON.stringify(answers) })
    return callApi('practiceCertUserExamResult', { type: 2 })
  }
  expect(await callApi('practiceCertExamGetPaper', { type: 2 })).toEqual({ state: 0 })
  payOrder(db, findUnpaidOrder(db, 1010)!)

  expect(await sit(5)).toMatchObject({ status: false, score: 50, userExamQuestionList: { length: 5 } })
  expect(await callApi('practiceCertExamGetPaper', { type: 2 })).toEqual({ state: 2 })
  await expect(callApi('generatePracticeExamDiploma')).rejects.toThrow('通过正式考试后')
  expect(await sit(6)).toMatchObject({ status: true, score: 60 })
  await callApi('generatePracticeExamDiploma')
  await callApi('generatePracticeExamDiploma')
  // The array has one element, so a second certificate from the repeated claim would fail the
  // match.
  expect(getHonors(db, 1010).certificates).toMatchObject([{ claimedAt: expect.any(Number) }])

  closeFormalExam(db)
  // Another user asks here, on the same database, because the first one has already sat the paper.
  expect(await createApiClient('teamLeader', db)('practiceCertExamGetPaper', { type: 2 })).toEqual({ state: 0 })
})
