import { examRegistrationDetail, examRegistrationPreCheck } from '@/apis/certificate'
import { electronicTicketDetail } from '@/apis/growth'
import { actualCombatClassOfflineActivityIntroducePage, payTicketDetail } from '@/apis/practice'
import { EXAM_STATE } from '@/apis/records/exams'
import { INTRO_STATUS, TICKET_TYPE } from '@/apis/records/tickets'
import { getUnpaidOrder } from '@/apis/study'
import type { Payment } from './payments'
import type { Purpose } from './types'

/** What shows that something is paid where the server may not find its payment. It loads only when it is asked. */

const quiet = { ignoreToast: true }
const PAID = 1

async function hasTicket({ product: { kind, id }, orderNo, orderId }: Payment) {
  if (kind === 'electronicTicket')
    return Boolean((await electronicTicketDetail({ ticketId: id }, quiet))?.currentTicket?.receive)
  const trainingTicketId = String(id).split('-')[0]
  const order = await getUnpaidOrder({ trainingTicketId, orderStatus: PAID, orderId: orderId || undefined }, quiet)
  const parts = [order, ...(order?.trainingOrderInfoList ?? [])]
  return parts.some((part) => String(part?.orderNum) === orderNo && Number(part?.orderStatus) >= PAID)
}

/** An order may have its ticket before it is paid. Until the channel has the money, only a place in the class is proof. */
async function hasPlace({ product: { id: activityId }, orderId, state }: Payment) {
  if (state === 'paid')
    return Boolean((await payTicketDetail({ orderId, ticketType: TICKET_TYPE.RETRAIN, activityId }, quiet))?.title)
  const run = { activityId, strategyId: 0, professorId: 0 }
  return (await actualCombatClassOfflineActivityIntroducePage(run, quiet))?.type === INTRO_STATUS.SIGNED_UP
}

/**
 * Of an exam's subjects nobody says which order they were paid with. Once the channel has the money, an order that no
 * longer waits for it is proof enough.
 */
async function hasExam({ product: { id: certExamId }, orderNo, state }: Payment) {
  if (state !== 'paid')
    return Number((await examRegistrationDetail({ certExamId }, quiet))?.examState) >= EXAM_STATE.REGISTERED
  const check = await examRegistrationPreCheck({ certExamId }, quiet)
  return Boolean(check) && String(check.orderCode) !== orderNo
}

export const proofs: Partial<Record<Purpose, (payment: Payment) => Promise<boolean>>> = {
  ticket: hasTicket,
  retrainTicket: hasPlace,
  exam: hasExam,
}
