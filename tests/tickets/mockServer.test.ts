/** Tests how the mock server sells tickets to practical classes, and which users it rejects. */

import { beforeEach, describe, expect, test } from 'vitest'
import { INTRO_STATUS, ORDER_ERROR } from '@/apis/records/classSignUp'
import { STUDENT_TICKET_STATUS, type StudentTicket } from '@/apis/records/studentOrders'
import { INVITATION_TYPE } from '@/apis/records/ticketInvitations'
import type { CodeOf } from '@/utils/codes'
import { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import { getOrders, payOrder } from '../../server/database/payment/orders'
import { findActivity, findStudentByUser } from '../../server/database/practice/activities'
import { OFFLINE_ACTIVITY_ID } from '../../server/database/practice/activitySeeds'
import { OFFLINE_STRATEGY_ID } from '../../server/database/practice/strategies'
import { FORMER_STUDENT } from '../../server/database/tickets/offlineTicketSeeds'
import { findIdentity } from '../../server/database/training/identities'
import { createApiClient } from '../support/apiClient'
import { NEW_BUYER } from '../training/newPeople'

const { NEXT, PAST, LATER } = OFFLINE_ACTIVITY_ID
const HOLDER = { name: NEW_BUYER.name, idNumber: NEW_BUYER.idCard }

/** The values of `type` with which `ticketManagementList` returns the used or the unused tickets. */
const USED_TICKETS = 1
const UNUSED_TICKETS = 2

/** Prices of the class, in yuan. Users who pay both parts before the next activity is fixed pay less in total. */
const FULL_PRICE = 2980
const DEPOSIT = 500
const PRESALE_BALANCE = 2180

let db: Database
let callApi: ReturnType<typeof createApiClient>

/** The request fields of a user whom the user `main` has invited to the next activity. */
let invitation: { strategyId: number; activityId: number; professorId: number }
beforeEach(() => {
  db = new Database()
  callApi = createApiClient('newcomer', db)
  const { userId: professorId } = getSeedUser(db, 'main')
  invitation = { strategyId: OFFLINE_STRATEGY_ID, activityId: NEXT, professorId }
})

describe('a user who pays for a class in installments', () => {
  /**
   * Returns the `INTRO_STATUS` of each introduction that the user can open. It says which step the user can take next.
   * `deposit` and `presale` are for users who pay before the next activity is fixed.
   */
  async function getIntroStatuses() {
    async function getPresaleStatus(type: CodeOf<typeof INVITATION_TYPE>) {
      const presaleIntro = await callApi('actualCombatClassPresellIntroducePage', { ...invitation, type })
      return presaleIntro.type
    }
    const activityIntro = await callApi('actualCombatClassOfflineActivityIntroducePage', invitation)
    return {
      deposit: await getPresaleStatus(INVITATION_TYPE.DEPOSIT),
      presale: await getPresaleStatus(INVITATION_TYPE.PRESALE),
      activity: activityIntro.type,
    }
  }

  /** Pays before the next activity is fixed, so the order contains no activity. */
  async function buyInPresale(payType: CodeOf<typeof INTRO_STATUS>, price: number) {
    const { strategyId, professorId } = invitation
    const { orderId } = await callApi('actualCombatClassCreateOrder', {
      strategyId,
      professorId,
      payType,
      price,
      ...HOLDER,
    })
    const order = getOrders(db).find(({ id }) => id === orderId)!
    payOrder(db, order)
    return orderId
  }

  const exchangeVoucher = () => callApi('actualCombatClassFreeConvertibility', { ...invitation, ...HOLDER })

  async function getTickets(usage: typeof USED_TICKETS | typeof UNUSED_TICKETS) {
    const { ticketList } = await callApi('ticketManagementList', { ticketType: 0, type: usage })
    return ticketList!
  }

  test('the user first pays a deposit, then the rest for a voucher, and exchanges the voucher for a ticket', async () => {
    expect(await getIntroStatuses()).toEqual({
      deposit: INTRO_STATUS.PAY_DEPOSIT,
      presale: INTRO_STATUS.BUY_VOUCHER,
      activity: INTRO_STATUS.BUY_TICKET,
    })

    await buyInPresale(INTRO_STATUS.PAY_DEPOSIT, DEPOSIT)
    expect(await getIntroStatuses()).toEqual({
      deposit: INTRO_STATUS.DEPOSIT_PAID,
      presale: INTRO_STATUS.PAY_VOUCHER_BALANCE,
      activity: INTRO_STATUS.PAY_TICKET_BALANCE,
    })

    await buyInPresale(INTRO_STATUS.PAY_VOUCHER_BALANCE, PRESALE_BALANCE)
    expect(await getIntroStatuses()).toMatchObject({
      presale: INTRO_STATUS.VOUCHER_BOUGHT,
      activity: INTRO_STATUS.EXCHANGE_VOUCHER,
    })

    expect(await exchangeVoucher()).toMatchObject({ isPay: false })
    expect(await getIntroStatuses()).toMatchObject({ activity: INTRO_STATUS.SIGNED_UP })
    expect(await getTickets(UNUSED_TICKETS)).toHaveLength(1)
    expect(await getTickets(USED_TICKETS), 'the deposit and the voucher').toHaveLength(2)
  })

  test('the user can attend another activity after their assistant has postponed the ticket', async () => {
    const callApiAsAssistant = createApiClient('main', db)
    await buyInPresale(INTRO_STATUS.PAY_DEPOSIT, DEPOSIT)
    const orderId = await buyInPresale(INTRO_STATUS.PAY_VOUCHER_BALANCE, PRESALE_BALANCE)
    await exchangeVoucher()
    /** The oldest ticket comes first. */
    const getStudentTickets = async (): Promise<StudentTicket[]> =>
      (await callApiAsAssistant('studentDetail', { orderId })).ticketList!

    const [originalTicket] = await getStudentTickets()
    await callApiAsAssistant('adjournmentApplication', { ticketId: originalTicket.ticketId })
    expect(await getIntroStatuses()).toMatchObject({ activity: INTRO_STATUS.EXCHANGE_VOUCHER })
    expect(findStudentByUser(db, NEXT, getSeedUser(db, 'newcomer').userId)).toBeUndefined()

    // The student has got a voucher in place of the postponed ticket.
    const [, voucher] = await getStudentTickets()
    await callApiAsAssistant('helpOtherSignUp', { ticketId: voucher.ticketId, activityId: LATER })
    expect(await getStudentTickets()).toMatchObject([
      { ticketStatus: STUDENT_TICKET_STATUS.POSTPONED },
      { ticketStatus: STUDENT_TICKET_STATUS.SIGNED_UP },
    ])
    const { name: title } = findActivity(db, LATER)!
    expect(await getTickets(UNUSED_TICKETS)).toMatchObject([{ title }])
  })
})

test.each([
  {
    user: 'newcomer',
    reason: 'has not been invited',
    fields: { professorId: 0 },
    expectedStatus: INTRO_STATUS.NO_ASSISTANT,
  },
  {
    user: 'newcomer',
    reason: 'is too late',
    fields: { activityId: PAST },
    expectedStatus: INTRO_STATUS.ACTIVITY_CLOSED,
  },
  { user: 'reviewer', reason: 'has a test account', fields: {}, expectedStatus: INTRO_STATUS.NOT_ELIGIBLE },
  {
    user: FORMER_STUDENT,
    reason: 'has attended the class, and all places for such users are taken',
    fields: { activityId: LATER },
    expectedStatus: INTRO_STATUS.RETRAIN_SOLD_OUT,
  },
] as const)('a user who $reason cannot sign up', async ({ user, fields, expectedStatus }) => {
  const callApiAsUser = createApiClient(user, db)
  const intro = await callApiAsUser('actualCombatClassOfflineActivityIntroducePage', { ...invitation, ...fields })
  expect(intro.type).toBe(expectedStatus)
})

describe('rejected orders', () => {
  /** The user `main`, who already has a ticket to the class. */
  const getTicketHolder = () => {
    const { name, idCard: idNumber } = findIdentity(db, getSeedUser(db, 'main').userId)!
    return { name, idNumber }
  }

  // `getFields` are functions, because each test has a new database.
  test.each([
    { reason: 'if the price has changed', getFields: () => ({ price: 1 }), expectedError: ORDER_ERROR.PRICE_CHANGED },
    { reason: 'if the activity is over', getFields: () => ({ activityId: PAST }), expectedError: ORDER_ERROR.CLOSED },
    {
      reason: 'if the identity number belongs to another name',
      getFields: () => ({ idNumber: getTicketHolder().idNumber }),
      expectedError: ORDER_ERROR.IDENTITY_MISMATCH,
    },
    {
      reason: 'if the person already has a ticket that another user has bought',
      getFields: getTicketHolder,
      expectedError: ORDER_ERROR.IDENTITY_USED,
    },
    {
      reason: "if the child's identity number belongs to another name",
      getFields: () => ({
        companionType: 1,
        companionName: '别人',
        companionIdCard: getTicketHolder().idNumber,
        companionGradeId: 1,
      }),
      expectedError: ORDER_ERROR.CHILD_IDENTITY_MISMATCH,
    },
  ])('an order is rejected $reason', async ({ getFields, expectedError }) => {
    const order = { ...invitation, ...HOLDER, price: FULL_PRICE, ...getFields() }
    expect(await callApi('actualCombatClassCreateOrder', order)).toMatchObject({ type: expectedError })
  })
})

test('only salespeople see the list of students', async () => {
  await expect(callApi('studentFromList')).rejects.toThrow('暂无权限')
})
