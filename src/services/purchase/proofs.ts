import { examRegistrationDetail, examRegistrationPreCheck } from '@/apis/certificate'
import { electronicTicketDetail } from '@/apis/growth'
import { actualCombatClassOfflineActivityIntroducePage, payTicketDetail } from '@/apis/practice'
import { EXAM_STATE } from '@/apis/records/exams'
import { INTRO_STATUS, TICKET_TYPE } from '@/apis/records/tickets'
import { getUnpaidOrder } from '@/apis/study'
import type { Payment } from './payments'
import type { Purpose } from './types'

/**
 * The server's list of payments may not contain those for tickets and exams. These functions find out from the records
 * of the product whether the user has paid. This file is loaded only when it is needed.
 */
export const proofs: Partial<Record<Purpose, (payment: Payment) => Promise<boolean>>> = {
  ticket: isTicketPaid,
  retrainTicket: isRetrainTicketPaid,
  exam: isExamPaid,
}

/** The user hasn't asked for these records, so they don't see the server's message if it rejects a request. */
const QUIET = { ignoreToast: true }
const PAID = 1

async function isTicketPaid({ product: { kind, id }, orderNo, orderId }: Payment) {
  if (kind === 'electronicTicket') {
    const detail = await electronicTicketDetail({ ticketId: id }, QUIET)
    return Boolean(detail?.currentTicket?.receive)
  }
  // A ticket can be sold in parts, with ids such as "81-3" for a part of ticket 81.
  const trainingTicketId = String(id).split('-')[0]
  const order = await getUnpaidOrder({ trainingTicketId, orderStatus: PAID, orderId: orderId || undefined }, QUIET)
  const parts = [order, ...(order?.trainingOrderInfoList ?? [])]
  return parts.some((part) => String(part?.orderNum) === orderNo && Number(part?.orderStatus) >= PAID)
}

async function isRetrainTicketPaid({ product: { id: activityId }, orderId, state }: Payment) {
  // An order may have its ticket before it is paid. So the ticket proves something only
  // once the channel has reported success.
  if (state === 'paid') {
    const ticket = await payTicketDetail({ orderId, ticketType: TICKET_TYPE.RETRAIN, activityId }, QUIET)
    return Boolean(ticket?.title)
  }
  const introduction = await actualCombatClassOfflineActivityIntroducePage(
    { activityId, strategyId: 0, professorId: 0 },
    QUIET,
  )
  return introduction?.type === INTRO_STATUS.SIGNED_UP
}

async function isExamPaid({ product: { id: certExamId }, orderNo, state }: Payment) {
  // The server doesn't tell with which order an exam was paid. Once the channel has reported success, it is enough that
  // the exam no longer waits for the payment of this order.
  if (state === 'paid') {
    const check = await examRegistrationPreCheck({ certExamId }, QUIET)
    return Boolean(check) && String(check.orderCode) !== orderNo
  }
  const exam = await examRegistrationDetail({ certExamId }, QUIET)
  return Number(exam?.examState) >= EXAM_STATE.REGISTERED
}
