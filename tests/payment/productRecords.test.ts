/**
 * The server's list of payments (`orderPayQuery`) lacks some payments. The records of the products then prove them: the
 * state of the payment changes from "paid", which WeChat has reported, to "confirmed".
 */

import { expect, test } from 'vitest'
import { PERSON_STATUS } from '@/apis/records/trainingOrders'
import { relaunch } from '@/navigation'
import type { Payment } from '@/services/purchase/payments'
import type { PaymentState } from '@/services/purchase/paymentStates'
import { server } from './fakeServer'
import { HOME_PAGE, openSellingPageBeforeEach } from './sellingPage'
import { getStoredState, ORDER_NO, restartWithPayment } from './storedPayment'

openSellingPageBeforeEach()

/** The user has exchanged the order 3 for a better ticket for the training 81. */
const TICKET_PAYMENT: Partial<Payment> = { purpose: 'ticket', product: { kind: 'training', id: '81-3' } }

/** The record of a ticket contains one order for each person. It begins with this one. */
const OTHER_PERSONS_ORDER = { orderNum: 'K0', orderStatus: PERSON_STATUS.PAID }

interface ProductRecordCase {
  title: string
  payment: Partial<Payment>
  /** The response with the record of the product, by the name of its endpoint. */
  record: typeof server.responses
  finalState: PaymentState
}
test.each<ProductRecordCase>([
  {
    title: 'an exam that no longer waits for the order confirms the payment',
    payment: { purpose: 'exam' },
    record: { examRegistrationPreCheck: { activityType: 1 } }, // It would contain the `orderCode` of an unpaid order.
    finalState: 'confirmed',
  },
  {
    title: 'an exam that still waits for the order confirms nothing',
    payment: { purpose: 'exam' },
    record: { examRegistrationPreCheck: { orderCode: ORDER_NO } },
    finalState: 'paid',
  },
  {
    title: 'an exam that still waits for the order confirms nothing, even if the order number is not a string',
    payment: { purpose: 'exam', orderNo: '51' },
    record: { examRegistrationPreCheck: { orderCode: 51 } },
    finalState: 'paid',
  },
  {
    title: 'a training ticket whose order is paid confirms the payment',
    payment: TICKET_PAYMENT,
    record: {
      getUnpaidOrder: {
        ...OTHER_PERSONS_ORDER,
        trainingOrderInfoList: [{ orderNum: ORDER_NO, orderStatus: PERSON_STATUS.PAID }],
      },
    },
    finalState: 'confirmed',
  },
  {
    title: 'a training ticket whose order is unpaid confirms nothing',
    payment: TICKET_PAYMENT,
    record: {
      getUnpaidOrder: {
        ...OTHER_PERSONS_ORDER,
        trainingOrderInfoList: [{ orderNum: ORDER_NO, orderStatus: PERSON_STATUS.UNPAID }],
      },
    },
    finalState: 'paid',
  },
  {
    title: 'the paid order of another person confirms nothing',
    payment: TICKET_PAYMENT,
    record: { getUnpaidOrder: OTHER_PERSONS_ORDER },
    finalState: 'paid',
  },
  {
    title: 'the ticket for a class confirms the payment',
    payment: { purpose: 'retrainTicket' },
    record: { payTicketDetail: { title: '复训' } },
    finalState: 'confirmed',
  },
  {
    title: 'the ticket for a class confirms nothing if WeChat has not reported success',
    payment: { purpose: 'retrainTicket', state: 'unknown' },
    record: { payTicketDetail: { title: '复训' } },
    finalState: 'unknown',
  },
])('without a confirmation by orderPayQuery, $title', async ({ payment, record, finalState }) => {
  await relaunch(HOME_PAGE)
  server.responses = { orderPayQuery: 'NOTPAY', ...record }
  await restartWithPayment({ state: 'paid', ...payment })
  expect(getStoredState()).toBe(finalState)
})
