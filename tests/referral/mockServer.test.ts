/*
 * Calls the endpoints of the mock server without a browser and checks its rules for fans,
 * referrers, periods, refunds, commissions and sharers. `as` creates a client for a seed user on
 * the current `db`, so API calls and direct changes to the database work on the same data. Each
 * test gets a new database, but the steps within a test change it, so their order matters.
 */
import { beforeEach, expect, test } from 'vitest'
import { acceptSharerInvitation } from '../../server/account/videoSharers'
import type { SeedUserKey } from '../../server/core/users'
import { Database } from '../../server/core/database'
import { classTickets, refundTicket } from '../../server/database/tickets/classTickets'
import { createApiClient } from '../support/apiClient'

let db: Database
beforeEach(() => {
  db = new Database()
})
const as = (who: SeedUserKey) => createApiClient(who, db)
/**
 * The strategy depends on the id: `run(401)` gives `strategyId` 4, while an activity such as 301
 * would get 3.
 */
const run = (activiteId: number) => ({ activiteId, activiteType: 2, strategyId: activiteId > 400 ? 4 : 3 })

test('fans are sorted, follow their phone switch, and show strangers nothing private', async () => {
  const fans = async (fields: object, who: SeedUserKey = 0) =>
    (await as(who)('getFansList', { pageSize: 30, ...fields })).fansList!
  // Converted to numbers because a comparison as text would put 100 before 20.
  const spent = (await fans({ type: 1, orderby: 'asc' })).map(({ totalCost }) => Number(totalCost))
  expect(spent).toEqual(spent.toSorted((a, b) => a - b))
  // Without this check, a list of equal amounts would also pass as sorted.
  expect(spent.at(-1)).toBeGreaterThan(spent[0])

  expect(await fans({ keyword: '13800001004' })).toHaveLength(1)
  // User 1 looks at the fans of user 1001. The fan is found by name, but the phone number and the
  // spending are left out.
  const [seen] = await fans({ searchUserId: 1001, keyword: '外婆' }, 1)
  expect([seen.userId, seen.telephone, seen.totalCost]).toEqual([1005, undefined, undefined])
  // Once the fan hides the number, a search for it must not find the fan either, or the search
  // would give the number away.
  await as(4)('otherCanSeeTelephone', { otherCanSeetelephonePrm: 0 })
  expect(await fans({ keyword: '13800001004' })).toEqual([])
})

test('a referrer changes once, and never to oneself or to nobody', async () => {
  // `beforeTelephone` is the number of the current referrer, so it has to change along with it, as
  // in the last call of this test.
  const change = (telephone: string, beforeTelephone = '13800001000') =>
    as(4)('changeRecommond', { telephone, beforeTelephone })
  // The user's own number, an unknown one and an empty one. These failures don't use up the single
  // change, since the next call succeeds.
  for (const wrong of ['13800001004', '13700000000', '']) await expect(change(wrong)).rejects.toMatchObject({ code: 1 })
  await change('13800001005')
  expect((await as('salesperson')('getFansList')).fansList).toMatchObject([{ userId: 1005, ischange: true }])
  await expect(change('13800001006', '13800001005')).rejects.toMatchObject({ msg: '推荐人只能修改一次' })
})

test('periods stand in all four statuses, and only a manager confirms, only an open one', async () => {
  // The ids are ordered by the status they should have, and `Promise.all` keeps that order.
  const statuses = [404, 401, 403, 402].map(async (id) => (await as('main')('readyConfirm', run(id))).status)
  expect(await Promise.all(statuses)).toEqual([1, 2, 3, 4])
  // The three periods that are not open. Period 401, with status 2, is left for the checks below.
  for (const id of [404, 403, 402])
    await expect(as('main')('confirm', { ...run(id), type: 1 })).rejects.toMatchObject({ code: 1 })
  await expect(as('main')('confirm', { ...run(401), type: 3 })).rejects.toMatchObject({ msg: '备注不能为空' })
  for (const name of ['confirm', 'renderCompanyListPage', 'companyRecommendDeductionsDetail'] as const)
    await expect(as('salesperson')(name, { ...run(401), type: 1 })).rejects.toMatchObject({ msg: '暂无权限' })
  await expect(as('customer')('renderSalesPageView', run(401))).rejects.toMatchObject({ msg: '暂无权限' })
})

test('a refund is deducted in its period, or in the next once that is confirmed', async () => {
  const due = async (id: number) => Number((await as('main')('renderCompanyCountView', run(id))).countActualCommission)
  // Two tickets of the same assistant in period 401, one to refund before the confirmation and one
  // after it.
  const [first, second] = classTickets(db).filter(
    ({ activityId, assistantId }) => activityId === 401 && assistantId === 1001,
  )
  const [now, next] = [await due(401), await due(404)]
  refundTicket(db, first)
  // Moves the clock a second ahead, so the confirmation is clearly later than the first refund.
  db.now = () => Date.now() + 1000
  await as('main')('confirm', { ...run(401), type: 1 })
  refundTicket(db, second)
  // Each refund costs 79.8. The first lowers period 401, and the second, made after the
  // confirmation, lowers period 404 instead.
  expect(await due(401)).toBeCloseTo(now - 79.8)
  expect(await due(404)).toBeCloseTo(next - 79.8)
  expect(await as('main')('companyCommissionDeductionsDetail', { ...run(404), publicId: 1 })).toMatchObject({
    deductionsAmount: '79.80',
    deductionsList: [{ title: '往期退款扣减', buyerName: second.name }],
  })
})

test('a commission is earned by the student’s sign-in', async () => {
  const totals = async () => {
    const { finishTotalMoney, noSignInTotalMoney } = await as('main')('activityProfitDetails', { activityId: 404 })
    return [finishTotalMoney, noSignInTotalMoney]
  }
  // Two students have not signed in yet: 2 × 79.80 = 159.60. When one of them does, 79.80 moves to
  // the earned total and the sum stays the same.
  expect(await totals()).toEqual(['0.00', '159.60'])
  classTickets(db).find(({ activityId, assistantId }) => activityId === 404 && assistantId === 1001)!.signedInAt =
    db.now()
  expect(await totals()).toEqual(['79.80', '79.80'])
})

test('whoever was invited to the video channel is a sharer once they have accepted', async () => {
  await as('main')('getVideoMarkQRCode', { username: 'xiaolu_88' })
  // The invitation alone is not enough. The answer changes when user 1001, who is `main`, accepts
  // it.
  expect(await as('main')('getVideoMarkTwiceAffirm')).toBe(false)
  acceptSharerInvitation(db, 1001)
  expect(await as('main')('getVideoMarkTwiceAffirm')).toBe(true)
})
