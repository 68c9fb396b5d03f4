/**
 * The server's list of payments may not contain those for tickets and exams. For these, the record of the product shows
 * whether the user has paid.
 *
 * `purposes.ts` loads this file with `import()` when it is needed, so that pages that sell other products open faster.
 */

import { examRegistrationDetail, getRegistrationForm } from '@/apis/certificate'
import { INTRO_STATUS } from '@/apis/records/classSignUp'
import { EXAM_STATE } from '@/apis/records/exams'
import { TICKET_TYPE } from '@/apis/records/tickets'
import { PERSON_STATUS } from '@/apis/records/trainingOrders'
import { loadOfflineIntro, payTicketDetail } from '@/apis/tickets'
import { electronicTicketDetail, getUnpaidOrder as getTrainingOrder } from '@/apis/training'
import { getIdWithoutPart, type ProductPayment } from './payments'

/** The user hasn't asked for these records, so they don't see the server's message if it rejects a request. */
const WITHOUT_TOAST = { ignoreToast: true }

export function isTicketPaid(payment: ProductPayment): Promise<boolean> {
  return payment.product.kind === 'electronicTicket' ? isElectronicTicketPaid(payment) : isTrainingTicketPaid(payment)
}

async function isElectronicTicketPaid({ product }: ProductPayment) {
  const detail = await electronicTicketDetail({ ticketId: product.id }, WITHOUT_TOAST)
  return Boolean(detail?.currentTicket?.receive)
}

/** For the field `orderStatus` of the request, where 0 asks for the unpaid order instead. */
const ORDER_STATUS_BOUGHT = 1

async function isTrainingTicketPaid({ product, orderNo, orderId }: ProductPayment) {
  const fields = {
    trainingTicketId: getIdWithoutPart(product),
    orderStatus: ORDER_STATUS_BOUGHT,
    orderId: orderId || undefined,
  }
  const order = await getTrainingOrder(fields, WITHOUT_TOAST)
  if (!order) return false

  const orders = [order, ...(order.trainingOrderInfoList ?? [])]
  // All other statuses, such as refunded, belong to orders that were paid at some time.
  return orders.some(({ orderNum, orderStatus }) => {
    return String(orderNum) === orderNo && Number(orderStatus) > PERSON_STATUS.UNPAID
  })
}

export async function isRetrainTicketPaid({ product, orderId, state }: ProductPayment) {
  const activityId = product.id
  // An order may have its ticket before it is paid. So the ticket proves something only once the channel has reported
  // success.
  if (state === 'paid') {
    const ticket = await payTicketDetail({ orderId, ticketType: TICKET_TYPE.RETRAIN, activityId }, WITHOUT_TOAST)
    return Boolean(ticket?.title)
  }
  // `strategyId` (the class) and `professorId` (the assistant) only matter for users who haven't signed up yet.
  const intro = await loadOfflineIntro({ activityId, strategyId: 0, professorId: 0 }, WITHOUT_TOAST)
  return intro?.type === INTRO_STATUS.SIGNED_UP
}

export async function isExamPaid({ product, orderNo, state }: ProductPayment) {
  const certExamId = product.id
  // The server doesn't tell with which order an exam was paid. Once the channel has reported success, it is enough that
  // the exam no longer waits for the payment of this order.
  if (state === 'paid') {
    const check = await getRegistrationForm({ certExamId }, WITHOUT_TOAST)
    if (!check) return false
    return String(check.orderCode) !== orderNo // Without an `orderCode`, no order waits for its payment.
  }
  const exam = await examRegistrationDetail({ certExamId }, WITHOUT_TOAST)
  return Number(exam?.examState) >= EXAM_STATE.REGISTERED
}
