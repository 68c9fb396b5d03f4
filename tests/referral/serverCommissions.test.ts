/**
 * The commissions that the mock server calculates for practical classes. The user `main` is both a manager and an
 * assistant, and `salesperson` is an assistant only.
 */

import { beforeEach, describe, expect, test } from 'vitest'
import { CONFIRMATION_TYPE, PERIOD_STATUS } from '@/apis/records/performanceSheets'
import { ACTIVITY_TYPE } from '@/apis/records/tickets'
import { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import { getPaidTickets, refundTicket } from '../../server/database/tickets/classTickets'
import { createApiClient } from '../support/apiClient'

/** The activities of one class in the seed data. Each is a period that the company has to confirm. */
const ACTIVITY_ID = {
  CONFIRMED: 403,
  /** Its commission is below zero because of refunds. */
  NEGATIVE: 402,
  OPEN: 401,
  /** The next period after `OPEN`. It hasn't started yet. */
  FUTURE: 404,
}

/** What an assistant of the company earns with each ticket: 20 percent of 399 yuan. */
const COMMISSION_PER_TICKET = 79.8
/**
 * Sent as `publicId` when the deductions of a period are requested.
 */
const COMPANY_ACCOUNT_ID = 1

let db: Database
let callAsMain: ReturnType<typeof createApiClient>
// Each test gets its own database, so refunds and confirmations don't leak into the next one. The
// client uses the same instance, so a change that a test makes directly in `db` shows up in the
// next response.
beforeEach(() => {
  db = new Database()
  callAsMain = createApiClient('main', db)
})

/** Returns the fields that select a period. The server spells them "activite". */
const toPeriodFields = (activityId: number) => ({ activiteId: activityId, activiteType: ACTIVITY_TYPE.ONLINE })

/**
 * Returns the promise of the call, so a test can either await the confirmation or expect it to be
 * rejected.
 */
const confirmPeriod = (activityId: number) =>
  callAsMain('confirm', { ...toPeriodFields(activityId), type: CONFIRMATION_TYPE.CORRECT })

/** Returns the tickets that the user `main` has sold for an activity. */
const getSoldTickets = (id: number) =>
  getPaidTickets(db).filter(
    ({ activityId, assistantId }) => activityId === id && assistantId === getSeedUser(db, 'main').userId,
  )

describe('confirmations', () => {
  async function loadStatus(activityId: number) {
    const { status } = await callAsMain('readyConfirm', toPeriodFields(activityId))
    return status
  }

  test('a period can be confirmed after the start of its activity', async () => {
    // Checks the status before the confirmation too, so the change to `CONFIRMED` can only come
    // from the call in between.
    expect(await loadStatus(ACTIVITY_ID.OPEN)).toBe(PERIOD_STATUS.OPEN)
    await confirmPeriod(ACTIVITY_ID.OPEN)
    expect(await loadStatus(ACTIVITY_ID.OPEN)).toBe(PERIOD_STATUS.CONFIRMED)
  })

  test.each([
    { reason: 'the activity has not started', activityId: ACTIVITY_ID.FUTURE, status: PERIOD_STATUS.TOO_EARLY },
    { reason: 'the period is already confirmed', activityId: ACTIVITY_ID.CONFIRMED, status: PERIOD_STATUS.CONFIRMED },
    { reason: 'the commission is negative', activityId: ACTIVITY_ID.NEGATIVE, status: PERIOD_STATUS.NEGATIVE },
  ])('the confirmation of a period is rejected if $reason', async ({ activityId, status }) => {
    // The message of the rejection is the same in all three cases. Only the status tells them
    // apart, so it is checked first.
    expect(await loadStatus(activityId)).toBe(status)
    await expect(confirmPeriod(activityId)).rejects.toMatchObject({ msg: '本期当前不能确认' })
  })

  test('a company that reports incorrect figures has to add a remark', async () => {
    // Leaves out the remark on purpose. The period is `OPEN` and could be confirmed, so the
    // missing remark is the only reason to refuse.
    const request = callAsMain('confirm', { ...toPeriodFields(ACTIVITY_ID.OPEN), type: CONFIRMATION_TYPE.INCORRECT })
    await expect(request).rejects.toMatchObject({ msg: '备注不能为空' })
  })
})

describe('access', () => {
  // `as const` keeps the names as literal types. Without it, `endpoint` would be any string.
  test.each(['confirm', 'renderCompanyListPage', 'companyRecommendDeductionsDetail'] as const)(
    'an assistant cannot call %s, which is for managers',
    async (endpoint) => {
      // The fields select a period that `main` could confirm, so the rejection is due to the role
      // and not to the period.
      const fields = { ...toPeriodFields(ACTIVITY_ID.OPEN), type: CONFIRMATION_TYPE.CORRECT }
      const callAsAssistant = createApiClient('salesperson', db)
      await expect(callAsAssistant(endpoint, fields)).rejects.toMatchObject({ msg: '暂无权限' })
    },
  )

  test('a user who is neither a manager nor an assistant cannot see any sales', async () => {
    const callAsCustomer = createApiClient('customer', db)
    const request = callAsCustomer('renderSalesPageView', toPeriodFields(ACTIVITY_ID.OPEN))
    await expect(request).rejects.toMatchObject({ msg: '暂无权限' })
  })
})

describe('refunds', () => {
  async function loadPayableCommission(activityId: number) {
    const { countActualCommission } = await callAsMain('renderCompanyCountView', toPeriodFields(activityId))
    // Converts the amount to a number, because the tests subtract from it.
    return Number(countActualCommission)
  }

  test('a refund reduces the commission of the period of the sale', async () => {
    const commissionBefore = await loadPayableCommission(ACTIVITY_ID.OPEN)
    refundTicket(db, getSoldTickets(ACTIVITY_ID.OPEN)[0])
    // Subtracting 79.8 can leave a tiny rounding error in floating point. `toBeCloseTo` accepts a
    // difference below 0.005, which is less than one cent.
    expect(await loadPayableCommission(ACTIVITY_ID.OPEN)).toBeCloseTo(commissionBefore - COMMISSION_PER_TICKET)
  })

  test('a refund reduces the commission of the next period if the period of the sale is already confirmed', async () => {
    // Both amounts have to be read before the confirmation and the refund, because they are the
    // baselines for the comparison.
    const commissionBefore = await loadPayableCommission(ACTIVITY_ID.OPEN)
    const nextCommissionBefore = await loadPayableCommission(ACTIVITY_ID.FUTURE)
    // The confirmation must come before the refund. In the opposite order, the refund would reduce
    // the period of the sale, as in the previous test.
    await confirmPeriod(ACTIVITY_ID.OPEN)
    const [ticket] = getSoldTickets(ACTIVITY_ID.OPEN)
    refundTicket(db, ticket)

    // A confirmed amount is final, so the 79.80 yuan are missing from activity 404 instead of 401.
    expect(await loadPayableCommission(ACTIVITY_ID.OPEN)).toBeCloseTo(commissionBefore)
    expect(await loadPayableCommission(ACTIVITY_ID.FUTURE)).toBeCloseTo(nextCommissionBefore - COMMISSION_PER_TICKET)
    const deductions = await callAsMain('companyCommissionDeductionsDetail', {
      ...toPeriodFields(ACTIVITY_ID.FUTURE),
      publicId: COMPANY_ACCOUNT_ID,
    })
    // The amount is text with two decimals, here '79.80'. The list must have exactly one entry, so
    // any other deduction in this period would fail the test.
    expect(deductions).toMatchObject({
      deductionsAmount: COMMISSION_PER_TICKET.toFixed(2),
      deductionsList: [{ title: '往期退款扣减', buyerName: ticket.name }],
    })
  })
})

test('an assistant earns the commission for a student when the student signs in', async () => {
  // A function and not a value, because the commissions are requested once before and once after
  // the student signs in.
  const loadCommissions = () => callAsMain('activityProfitDetails', { activityId: ACTIVITY_ID.FUTURE })
  const soldTickets = getSoldTickets(ACTIVITY_ID.FUTURE)
  // Formats the amount as the server does. For example, three tickets give 3 × 79.8, which is
  // '239.40'.
  const formatCommission = (ticketCount: number) => (ticketCount * COMMISSION_PER_TICKET).toFixed(2)
  expect(await loadCommissions()).toMatchObject({
    finishTotalMoney: '0.00',
    noSignInTotalMoney: formatCommission(soldTickets.length),
  })

  // Changes the ticket directly in the data, without a request. Its 79.80 yuan move from the
  // amount without a sign-in to the finished one, and the sum of both stays the same.
  soldTickets[0].signedInAt = db.now()
  expect(await loadCommissions()).toMatchObject({
    finishTotalMoney: formatCommission(1),
    noSignInTotalMoney: formatCommission(soldTickets.length - 1),
  })
})
