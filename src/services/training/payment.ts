/**
 * Payments for the tickets of trainings, and for the lodging (a room and meals) that users can book with some tickets.
 * After such a payment the next page opens only once the server has confirmed both the money and the booking.
 */

import { RequestError } from '@/apis/http'
import { TRAIN_TYPE } from '@/apis/records/training'
import { getTrainAccMealOrderDetail, getTrainingTicketUserStatus } from '@/apis/training'
import { replace, topPage } from '@/navigation'
import { showLoadingOverlay, toast } from '@/platform/feedback'
import { orderToShow, trainingPaymentToFinish, type TrainingPayment } from '@/services/handovers/payment'
import { PAY_METHOD, QUERY_TYPE, type PayMethod } from '@/services/payCodes'
import { fetchIsPaid, type PayQuery } from '@/services/payQuery'
import { wait } from '@/utils/wait'
import { getTrainingProject, trainingProjects } from './projects'
import { getTicketQueryType, type TicketType } from './ticketQueryType'

interface Ticket extends TicketType {
  /** Whether the user can book lodging with the ticket. The name is the server's. */
  hasAccMealConfig?: boolean
}

const TRAIN_TYPES_WITH_LODGING: number[] = [TRAIN_TYPE.CAMP, TRAIN_TYPE.OTHER_CAMP, TRAIN_TYPE.AI]

/**
 * Call this before the user pays for a ticket. Stores the order for the result page. If the user can book lodging next,
 * also stores and returns the payment that `finishTrainingPayment` has to wait for. Throws an error with a message for
 * the user if the ticket can't be sold.
 */
export function prepareTicketPayment(
  ticket: Ticket,
  ticketId: number | string,
  { orderCode, orderId, payType }: { orderCode: string; orderId: number | string; payType: PayMethod },
): TrainingPayment | undefined {
  const queryType = getTicketQueryType(ticket)
  const trainType = Number(ticket.trainType)
  if (trainType === TRAIN_TYPE.AI && !ticket.hasAccMealConfig) throw new RequestError('AI短视频住宿配置未完成')
  orderToShow.update({ orderNo: orderCode, orderId, method: payType, queryType })

  const canBookLodging = ticket.hasAccMealConfig && TRAIN_TYPES_WITH_LODGING.includes(trainType)
  if (!canBookLodging) {
    trainingPaymentToFinish.remove()
    return undefined
  }
  const payment: TrainingPayment = {
    ticketId,
    orderCode,
    paymentBusinessType: queryType,
    nextUrl: `${getTrainingProject(trainType).lodging}?ticketId=${ticketId}`,
  }
  trainingPaymentToFinish.set(payment)
  return payment
}

/**
 * Waits until the server has confirmed the payment, and opens the next page. If that takes too long, opens the page
 * that shows the state of the order. Opens nothing if the user has gone to another page meanwhile. Resolves with
 * whether the payment is confirmed.
 */
export async function finishTrainingPayment(payment: TrainingPayment): Promise<boolean> {
  const payQuery = buildPayQuery(payment)
  const page = topPage.value

  const closeOverlay = showLoadingOverlay('正在确认支付结果', page?.key)
  const isConfirmed = await waitForConfirmation(payment, payQuery)
  closeOverlay()

  const isStillStored = trainingPaymentToFinish.get()?.orderCode === payQuery.orderNo
  if (isStillStored) trainingPaymentToFinish.remove()
  if (!isConfirmed) toast('支付结果确认中，请稍后在报名详情继续')
  else if (payment.free) toast('购买成功')

  if (topPage.value === page) await replace(getPageAfterPayment(payment, isConfirmed))
  return isConfirmed
}

function getPageAfterPayment({ ticketId, nextUrl, lodging: isForLodging }: TrainingPayment, isConfirmed: boolean) {
  // After a payment for lodging, `nextUrl` shows the state of the order, so it opens in any case.
  if (isConfirmed || isForLodging) return nextUrl
  // The payment doesn't say to which project the ticket belongs. But each project has pages of its own.
  const project = trainingProjects[nextUrl.includes('/aiShortVideo/') ? 'ai' : 'deveruvo']
  return `${project.detail}?id=${ticketId}`
}

/**
 * Creates the query for the payment. `orderToShow` contains the same order, so it has the details that the payment
 * lacks.
 */
function buildPayQuery({ orderCode, paymentBusinessType, lodging: isForLodging }: TrainingPayment): PayQuery {
  const order = orderToShow.get()
  return {
    orderNo: orderCode ?? order.orderNo ?? '',
    method: order.method ?? PAY_METHOD.WECHAT,
    queryType: isForLodging ? QUERY_TYPE.LODGING : (paymentBusinessType ?? order.queryType),
  }
}

/** The pauses add up to about four seconds. The requests take additional time. */
const MAX_ATTEMPTS = 8
const RETRY_INTERVAL_MS = 600

async function waitForConfirmation(payment: TrainingPayment, payQuery: PayQuery): Promise<boolean> {
  for (let attempt = 1; attempt <= MAX_ATTEMPTS; attempt++) {
    if (attempt > 1) await wait(RETRY_INTERVAL_MS)
    const isConfirmed = await isPaymentConfirmed(payment, payQuery).catch(() => false)
    if (isConfirmed) return true
  }
  return false
}

/** Whether the server has both the money and the booking. It may receive the money first. */
async function isPaymentConfirmed(payment: TrainingPayment, payQuery: PayQuery): Promise<boolean> {
  const isMoneyReceived = payment.free || (await fetchIsPaid(payQuery))
  const isBooked = payment.lodging
    ? await isLodgingBooked(payment.ticketId, payQuery.orderNo)
    : await isTicketBooked(payment.ticketId)
  return isMoneyReceived && isBooked
}

async function isTicketBooked(trainingTicketId: number | string): Promise<boolean> {
  const status = await getTrainingTicketUserStatus({ trainingTicketId })
  return Boolean(status.hasPaidTicket)
}

/** `orderStatus` of an order for lodging that is paid. */
const PAID_STATUSES: Array<number | undefined> = [1, 2]

async function isLodgingBooked(ticketId: number | string, orderNo: string): Promise<boolean> {
  const { orderStatus, unpaidOrderInfo } = await getTrainAccMealOrderDetail({ ticketId })
  // If the user has booked before, `orderStatus` is that of the earlier order. The new order is listed separately until
  // it is paid.
  const isOrderUnpaid = String(unpaidOrderInfo?.orderCode) === String(orderNo)
  return PAID_STATUSES.includes(orderStatus) && !isOrderUnpaid
}
