import { beforeEach, describe, expect, test } from 'vitest'
import { INTRO_STATUS, INVITATION_TYPE, ORDER_ERROR } from '@/apis/records/tickets'
import { STUDENT_TICKET_STATUS, type StudentTicket } from '@/apis/records/studentOrders'
import { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import { getOrders, payOrder } from '../../server/database/payment/orders'
import { findStudentByUser } from '../../server/database/practice/activities'
import { OFFLINE_ACTIVITY_ID } from '../../server/database/practice/activitySeeds'
import { OFFLINE_STRATEGY_ID } from '../../server/database/practice/strategies'
import { findIdentity } from '../../server/database/training/identities'
import { createApiClient } from '../support/apiClient'
import { NEW_BUYER } from '../training/newPeople'

const { NEXT, PAST, LATER } = OFFLINE_ACTIVITY_ID
const HOLDER = { name: NEW_BUYER.name, idNumber: NEW_BUYER.idCard }
/** With these values of `type`, the user requests a part of their tickets. */
const USED = 1
const UNUSED = 2
/** Prices of the class, in yuan. Users who pay both parts before the next activity is fixed pay less in total. */
const FULL_PRICE = 2980
const DEPOSIT = 500
const PRESALE_BALANCE = 2180
/** A user who has attended the class. The number is the user's position in the seed data. */
const FORMER_STUDENT = 4

let db: Database
let callApi: ReturnType<typeof createApiClient>
/** The fields for an activity to which the main user has invited somebody. */
let invitedActivity: { strategyId: number; activityId: number; professorId: number }
beforeEach(() => {
  db = new Database()
  callApi = createApiClient('newcomer', db)
  const { userId: professorId } = getSeedUser(db, 'main')
  invitedActivity = { strategyId: OFFLINE_STRATEGY_ID, activityId: NEXT, professorId }
})

describe('a user who pays a class in steps', () => {
  /** What the introductions offer the user. The first two are for the time before the next activity is fixed. */
  async function getStatuses() {
    const presale = (type: number) => callApi('actualCombatClassPresellIntroducePage', { ...invitedActivity, type })
    const activity = callApi('actualCombatClassOfflineActivityIntroducePage', invitedActivity)
    return {
      deposit: (await presale(INVITATION_TYPE.DEPOSIT)).type,
      presale: (await presale(INVITATION_TYPE.PRESALE)).type,
      activity: (await activity).type,
    }
  }

  async function buy(payType: number, price: number) {
    const { strategyId, professorId } = invitedActivity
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
  const exchangeVoucher = () => callApi('actualCombatClassFreeConvertibility', { ...invitedActivity, ...HOLDER })
  const getTickets = async (type: number) =>
    (await callApi('ticketManagementList', { ticketType: 0, type })).ticketList!

  test('first pays a deposit, then the rest for a voucher, and exchanges the voucher for a ticket', async () => {
    expect(await getStatuses()).toEqual({
      deposit: INTRO_STATUS.PAY_DEPOSIT,
      presale: INTRO_STATUS.BUY_VOUCHER,
      activity: INTRO_STATUS.BUY_TICKET,
    })

    await buy(INTRO_STATUS.PAY_DEPOSIT, DEPOSIT)
    expect(await getStatuses()).toEqual({
      deposit: INTRO_STATUS.DEPOSIT_PAID,
      presale: INTRO_STATUS.PAY_VOUCHER_BALANCE,
      activity: INTRO_STATUS.PAY_TICKET_BALANCE,
    })

    await buy(INTRO_STATUS.PAY_VOUCHER_BALANCE, PRESALE_BALANCE)
    expect(await getStatuses()).toMatchObject({
      presale: INTRO_STATUS.VOUCHER_BOUGHT,
      activity: INTRO_STATUS.EXCHANGE_VOUCHER,
    })

    expect(await exchangeVoucher()).toMatchObject({ isPay: false })
    expect(await getStatuses()).toMatchObject({ activity: INTRO_STATUS.SIGNED_UP })
    expect(await getTickets(UNUSED)).toHaveLength(1)
    expect(await getTickets(USED)).toHaveLength(2)
  })

  test('can attend another activity after their assistant has postponed the ticket', async () => {
    const callApiAsAssistant = createApiClient('main', db)
    await buy(INTRO_STATUS.PAY_DEPOSIT, DEPOSIT)
    const orderId = await buy(INTRO_STATUS.PAY_VOUCHER_BALANCE, PRESALE_BALANCE)
    await exchangeVoucher()
    const getStudentTickets = async (): Promise<StudentTicket[]> =>
      (await callApiAsAssistant('studentDetail', { orderId })).ticketList!

    const [ticket] = await getStudentTickets()
    await callApiAsAssistant('adjournmentApplication', { ticketId: ticket.ticketId })
    expect(await getStatuses()).toMatchObject({ activity: INTRO_STATUS.EXCHANGE_VOUCHER })
    expect(findStudentByUser(db, NEXT, getSeedUser(db, 'newcomer').userId)).toBeUndefined()

    const [, voucher] = await getStudentTickets()
    await callApiAsAssistant('helpOtherSignUp', { ticketId: voucher.ticketId, activityId: LATER })
    expect(await getStudentTickets()).toMatchObject([
      { ticketStatus: STUDENT_TICKET_STATUS.POSTPONED },
      { ticketStatus: STUDENT_TICKET_STATUS.SIGNED_UP },
    ])
    expect(await getTickets(UNUSED)).toMatchObject([{ title: expect.stringContaining('成都') }])
  })
})

test.each([
  { user: 'newcomer', reason: 'has not been invited', fields: { professorId: 0 }, type: INTRO_STATUS.NO_ASSISTANT },
  { user: 'newcomer', reason: 'is too late', fields: { activityId: PAST }, type: INTRO_STATUS.ACTIVITY_CLOSED },
  { user: 'reviewer', reason: 'has a test account', fields: {}, type: INTRO_STATUS.NOT_ELIGIBLE },
  {
    user: FORMER_STUDENT,
    reason: 'has attended the class, and all places for such users are taken',
    fields: { activityId: LATER },
    type: INTRO_STATUS.RETRAIN_SOLD_OUT,
  },
] as const)('a user who $reason can not sign up', async ({ user, fields, type }) => {
  const intro = await createApiClient(user, db)('actualCombatClassOfflineActivityIntroducePage', {
    ...invitedActivity,
    ...fields,
  })
  expect(intro.type).toBe(type)
})

describe('an order is rejected', () => {
  /** Somebody who has a ticket to the class already. */
  const getParticipant = () => {
    const { name, idCard: idNumber } = findIdentity(db, getSeedUser(db, 'main').userId)!
    return { name, idNumber }
  }

  test.each([
    { reason: 'if the price has changed', getFields: () => ({ price: 1 }), type: ORDER_ERROR.PRICE_CHANGED },
    { reason: 'if the activity is over', getFields: () => ({ activityId: PAST }), type: ORDER_ERROR.CLOSED },
    {
      reason: 'if the identity number belongs to another name',
      getFields: () => ({ idNumber: getParticipant().idNumber }),
      type: ORDER_ERROR.IDENTITY_MISMATCH,
    },
    { reason: 'if the person takes part already', getFields: getParticipant, type: ORDER_ERROR.IDENTITY_USED },
    {
      reason: "if the child's identity number belongs to another name",
      getFields: () => ({
        companionType: 1,
        companionName: '别人',
        companionIdCard: getParticipant().idNumber,
        companionGradeId: 1,
      }),
      type: ORDER_ERROR.CHILD_IDENTITY_MISMATCH,
    },
  ])('$reason', async ({ getFields, type }) => {
    const order = { ...invitedActivity, ...HOLDER, price: FULL_PRICE, ...getFields() }
    expect(await callApi('actualCombatClassCreateOrder', order)).toMatchObject({ type })
  })
})

test('only salespeople see the list of students', async () => {
  await expect(callApi('studentFromList')).rejects.toThrow('暂无权限')
})
