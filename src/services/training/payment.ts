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
import { PAY_METHOD, QUERY_TYPE, type PayMethod, type QueryType } from '@/services/payCodes'
import { fetchIsPaid, type PayQuery } from '@/services/payQuery'
import { wait } from '@/utils/wait'
import { getTrainingProject, trainingProjects } from './projects'

/** Fields of a ticket. The names are the server's. */
interface Ticket {
  /** One of `TRAIN_TYPE`. */
  trainType?: number | string
  /** The ticket's `queryType`, see `getTicketQueryType`. */
  paymentBusinessType?: number | string
  /** The user can book lodging with the ticket. */
  hasAccMealConfig?: boolean
}

const TRAIN_TYPES_WITH_LODGING: number[] = [TRAIN_TYPE.CAMP, TRAIN_TYPE.OTHER_CAMP, TRAIN_TYPE.AI]

/** The `queryType` for each `trainType`, for tickets whose record has no `paymentBusinessType`. */
const DEFAULT_QUERY_TYPES: Record<number, QueryType> = {
  [TRAIN_TYPE.PLAIN]: QUERY_TYPE.TICKET,
  [TRAIN_TYPE.EXAM]: QUERY_TYPE.EXAM_TRAINING,
  [TRAIN_TYPE.CAMP]: QUERY_TYPE.CAMP,
  [TRAIN_TYPE.OTHER_CAMP]: QUERY_TYPE.OTHER_CAMP,
  [TRAIN_TYPE.SUMMIT]: QUERY_TYPE.SUMMIT,
  [TRAIN_TYPE.SOJOURN]: QUERY_TYPE.SOJOURN,
}

/**
 * Returns the server's code for this kind of ticket. Each request for the status of a payment needs it. Payments call
 * the code `queryType`, and tickets call it `paymentBusinessType`. Throws an error with a message for the user if the
 * ticket can't be paid for.
 */
export function getTicketQueryType(ticket: Ticket): QueryType {
  const trainType = Number(ticket.trainType)
  const ownQueryType = Number(ticket.paymentBusinessType)
  if (trainType === TRAIN_TYPE.AI && ownQueryType !== QUERY_TYPE.AI_TRAINING) {
    throw new RequestError('AI短视频支付业务配置缺失或不一致')
  }
  const queryType = ownQueryType > 0 ? (ownQueryType as QueryType) : DEFAULT_QUERY_TYPES[trainType]
  if (!queryType) throw new RequestError('无法确认门票支付类型，请重新加载')
  return queryType
}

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
  const { ticketId, nextUrl, lodging: isForLodging, free: isFree } = payment
  const payQuery = buildPayQuery(payment)
  const page = topPage.value

  const closeOverlay = showLoadingOverlay('正在确认支付结果', page?.key)
  const isConfirmed = await waitForConfirmation(payment, payQuery)
  closeOverlay()

  const isStillStored = trainingPaymentToFinish.get()?.orderCode === payQuery.orderNo
  if (isStillStored) trainingPaymentToFinish.remove()
  if (!isConfirmed) toast('支付结果确认中，请稍后在报名详情继续')
  else if (isFree) toast('购买成功')

  if (topPage.value === page) {
    // After a payment for lodging, `nextUrl` is the page that shows the state of its order. So it opens in any case.
    const opensNextPage = isConfirmed || isForLodging
    await replace(opensNextPage ? nextUrl : `${getProjectOfPage(nextUrl).detail}?id=${ticketId}`)
  }
  return isConfirmed
}

/** The payment doesn't say to which project its ticket belongs. But each project has pages of its own. */
function getProjectOfPage(url: string) {
  return trainingProjects[url.includes('/aiShortVideo/') ? 'ai' : 'deveruvo']
}

/** If the payment lacks a field, that of the order that was stored last is used. */
function buildPayQuery({ orderCode, payType, paymentBusinessType, lodging }: TrainingPayment): PayQuery {
  const storedOrder = orderToShow.get()
  return {
    orderNo: orderCode ?? storedOrder.orderNo ?? '',
    method: payType ?? storedOrder.method ?? PAY_METHOD.WECHAT,
    queryType: lodging ? QUERY_TYPE.LODGING : (paymentBusinessType ?? storedOrder.queryType),
  }
}

/** With the interval below, the user waits for about four seconds. */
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

/** The server may have the money before the booking. The payment is confirmed once it has both. */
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
