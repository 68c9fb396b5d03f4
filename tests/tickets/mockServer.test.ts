import { expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { orders, payOrder } from '../../server/database/payment/orders'
import { findStudentByUser } from '../../server/database/practice/runs'
import { findIdentity, addCheckCharacter } from '../../server/database/training/identities'
import { createApiClient } from '../support/apiClient'

const her = { name: '苏小满', idNumber: addCheckCharacter('11010119900307102') }
const run = { strategyId: 5, activityId: 501, professorId: 1001 }

test('deposit, balance and exchange lead to a place; staff postpone it and sign up again', async () => {
  const db = new Database()
  const [callApi, staff] = [createApiClient('newcomer', db), createApiClient('main', db)]
  const presale = async (type: number) =>
    (await callApi('actualCombatClassPresellIntroducePage', { ...run, type })).type
  const status = async () => (await callApi('actualCombatClassOfflineActivityIntroducePage', run)).type
  const held = async (type: number) => (await callApi('ticketManagementList', { ticketType: 0, type })).ticketList!
  async function buy(payType: number, price: number) {
    const { orderId } = await callApi('actualCombatClassCreateOrder', {
      strategyId: 5,
      professorId: 1001,
      payType,
      price,
      ...her,
    })
    payOrder(
      db,
      orders(db).find(({ id }) => id === orderId)!,
    )
    return orderId
  }

  expect([await presale(1), await presale(2), await status()]).toEqual([1011, 1012, 1014])
  await buy(1011, 500)
  expect([await presale(1), await presale(2), await status()]).toEqual([1003, 1013, 1015])
  const orderId = await buy(1013, 2180)
  expect([await presale(2), await status()]).toEqual([1004, 1017])
  expect(await callApi('actualCombatClassFreeConvertibility', { ...run, ...her })).toMatchObject({ isPay: false })
  expect([await status(), (await held(2)).length, (await held(1)).length]).toEqual([1019, 1, 2])

  const served = async () => (await staff('studentDetail', { orderId })).ticketList!
  await staff('adjournmentApplication', (await served())[0] as never)
  expect([await status(), findStudentByUser(db, 501, 1016)]).toEqual([1017, undefined])
  await staff('helpOtherSignUp', { ticketId: (await served())[1].ticketId, activityId: 504 })
  expect((await served()).map(({ ticketStatus }) => ticketStatus)).toEqual([3, 1])
  expect(await held(2)).toMatchObject([{ title: expect.stringContaining('成都') }])
})

test.each([
  [15, { professorId: 0 }, 1018],
  [15, { activityId: 503 }, 1007],
  ['reviewer', {}, 1008],
  [4, { activityId: 504 }, 1009],
] as const)('member %s with %o stands at %i', async (who, change, type) => {
  expect(
    await createApiClient(who)('actualCombatClassOfflineActivityIntroducePage', { ...run, ...change }),
  ).toMatchObject({
    type,
  })
})

test('an order is turned down for its price, its run, or the people in it', async () => {
  const db = new Database()
  const { name, idCard: idNumber } = findIdentity(db, 1001)!
  const child = { companionType: 1, companionName: '别人', companionIdCard: idNumber, companionGradeId: 1 }
  const changes = [{ price: 1 }, { activityId: 503 }, { idNumber }, { name, idNumber }, child]
  const answers = changes.map((change) =>
    createApiClient('newcomer', db)('actualCombatClassCreateOrder', { ...run, ...her, price: 2980, ...change }),
  )
  expect((await Promise.all(answers)).map(({ type }) => type)).toEqual([1, 2, 3, 4, 5])
  await expect(createApiClient('newcomer', db)('studentFromList')).rejects.toThrow('暂无权限')
})
