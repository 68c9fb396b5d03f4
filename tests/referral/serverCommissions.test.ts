import { beforeEach, describe, expect, test } from 'vitest'
import { CONFIRMATION_TYPE, PERIOD_STATUS } from '@/apis/records/performanceSheets'
import { ACTIVITY_TYPE } from '@/apis/records/tickets'
import { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import { getClassTickets, refundTicket } from '../../server/database/tickets/classTickets'
import { createApiClient } from '../support/apiClient'

/**
 * The commissions that the mock server calculates for practical classes. The user `main` is both a manager and an
 * assistant, and `salesperson` is an assistant only.
 */

/** The activities of the class programme, which are the periods of a performance sheet. */
const ACTIVITY_ID = { FUTURE: 404, OPEN: 401, CONFIRMED: 403, NEGATIVE: 402 }
/** What an assistant of the company earns with each ticket. */
const COMMISSION_YUAN = 79.8
const COMPANY_ACCOUNT_ID = 1

let db: Database
let callAsManager: ReturnType<typeof createApiClient>
beforeEach(() => {
  db = new Database()
  callAsManager = createApiClient('main', db)
})

const toPeriodFields = (activiteId: number) => ({ activiteId, activiteType: ACTIVITY_TYPE.ONLINE })

/** The tickets that the user `main` has sold for an activity. */
const getSoldTickets = (id: number) =>
  getClassTickets(db).filter(
    ({ activityId, assistantId }) => activityId === id && assistantId === getSeedUser(db, 'main').userId,
  )

describe('the confirmation of a period', () => {
  const confirmPeriod = (activityId: number, type: number = CONFIRMATION_TYPE.CORRECT) =>
    callAsManager('confirm', { ...toPeriodFields(activityId), type })

  test.each([
    { activityId: ACTIVITY_ID.FUTURE, status: PERIOD_STATUS.TOO_EARLY, title: 'is too early before the activity' },
    { activityId: ACTIVITY_ID.OPEN, status: PERIOD_STATUS.OPEN, title: 'is possible after the start of the activity' },
    { activityId: ACTIVITY_ID.CONFIRMED, status: PERIOD_STATUS.CONFIRMED, title: 'is possible once' },
    {
      activityId: ACTIVITY_ID.NEGATIVE,
      status: PERIOD_STATUS.NEGATIVE,
      title: 'is not necessary if the commission is negative',
    },
  ])('$title', async ({ activityId, status }) => {
    expect((await callAsManager('readyConfirm', toPeriodFields(activityId))).status).toBe(status)
    if (status === PERIOD_STATUS.OPEN) await confirmPeriod(activityId)
    else await expect(confirmPeriod(activityId)).rejects.toMatchObject({ code: 1 })
  })

  test('requires a remark if the figures are incorrect', async () => {
    const request = confirmPeriod(ACTIVITY_ID.OPEN, CONFIRMATION_TYPE.INCORRECT)
    await expect(request).rejects.toMatchObject({ msg: '备注不能为空' })
  })
})

describe('access', () => {
  test.each(['confirm', 'renderCompanyListPage', 'companyRecommendDeductionsDetail'] as const)(
    'an assistant can not call %s, which is for managers',
    async (endpoint) => {
      const fields = { ...toPeriodFields(ACTIVITY_ID.OPEN), type: CONFIRMATION_TYPE.CORRECT }
      await expect(createApiClient('salesperson', db)(endpoint, fields)).rejects.toMatchObject({ msg: '暂无权限' })
    },
  )

  test('other users can not see any sales', async () => {
    const request = createApiClient('customer', db)('renderSalesPageView', toPeriodFields(ACTIVITY_ID.OPEN))
    await expect(request).rejects.toMatchObject({ msg: '暂无权限' })
  })
})

describe('a refund', () => {
  async function loadPayableCommission(activityId: number) {
    const { countActualCommission } = await callAsManager('renderCompanyCountView', toPeriodFields(activityId))
    return Number(countActualCommission)
  }

  test('reduces the commission of its own period', async () => {
    const commissionBefore = await loadPayableCommission(ACTIVITY_ID.OPEN)
    refundTicket(db, getSoldTickets(ACTIVITY_ID.OPEN)[0])
    expect(await loadPayableCommission(ACTIVITY_ID.OPEN)).toBeCloseTo(commissionBefore - COMMISSION_YUAN)
  })

  test('reduces the commission of the next period if its own one was already confirmed', async () => {
    const ownCommissionBefore = await loadPayableCommission(ACTIVITY_ID.OPEN)
    const nextCommissionBefore = await loadPayableCommission(ACTIVITY_ID.FUTURE)
    await callAsManager('confirm', { ...toPeriodFields(ACTIVITY_ID.OPEN), type: CONFIRMATION_TYPE.CORRECT })
    db.now = () => Date.now() + 1000
    const [ticket] = getSoldTickets(ACTIVITY_ID.OPEN)
    refundTicket(db, ticket)

    expect(await loadPayableCommission(ACTIVITY_ID.OPEN)).toBeCloseTo(ownCommissionBefore)
    expect(await loadPayableCommission(ACTIVITY_ID.FUTURE)).toBeCloseTo(nextCommissionBefore - COMMISSION_YUAN)
    const deductions = await callAsManager('companyCommissionDeductionsDetail', {
      ...toPeriodFields(ACTIVITY_ID.FUTURE),
      publicId: COMPANY_ACCOUNT_ID,
    })
    expect(deductions).toMatchObject({
      deductionsAmount: COMMISSION_YUAN.toFixed(2),
      deductionsList: [{ title: '往期退款扣减', buyerName: ticket.name }],
    })
  })
})

test('an assistant earns the commission for a student when the student signs in', async () => {
  const loadCommissions = () => callAsManager('activityProfitDetails', { activityId: ACTIVITY_ID.FUTURE })
  const forOneTicket = COMMISSION_YUAN.toFixed(2)
  const forTwoTickets = (2 * COMMISSION_YUAN).toFixed(2)
  expect(await loadCommissions()).toMatchObject({ finishTotalMoney: '0.00', noSignInTotalMoney: forTwoTickets })
  const [ticket] = getSoldTickets(ACTIVITY_ID.FUTURE)
  ticket.signedInAt = db.now()
  expect(await loadCommissions()).toMatchObject({ finishTotalMoney: forOneTicket, noSignInTotalMoney: forOneTicket })
})
