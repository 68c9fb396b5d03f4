import { RequestError } from '@/apis/http'
import { getTrainAccMealOrderDetail, getTrainingTicketUserStatus } from '@/apis/study'
import { replace, topPage } from '@/navigation'
import { showLoadingOverlay, toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { METHOD, QUERY_TYPE, type Method, type QueryType } from '@/services/payCodes'
import { isPaid, type PayQuery } from '@/services/payQuery'
import { readStoredOrder, storeOrder } from '@/services/payStorage'
import { wait } from '@/utils/wait'
import { projectOf, trainingProjects } from './projects'

/**
 * The payment for a ticket of a training, or for its lodging. The server has to confirm it before the next page opens.
 * Result pages read it from storage, so its fields keep their names.
 */
export interface TrainingPayment {
  ticketId: number | string
  orderCode?: string
  /** By this number the server finds the payment. */
  paymentBusinessType?: QueryType
  /** The route to open once the server has confirmed the payment. */
  nextUrl: string
  /** The payment is for the lodging, not for the ticket. */
  lodging?: boolean
  /** There was nothing to pay. */
  free?: boolean
  payType?: Method
}

const STORAGE_KEY = 'trainingPaymentContext'

/** Stores the payment for the result page. That page then calls `finishTrainingPayment` in place of showing a result. */
export const storeTrainingPayment = (payment: TrainingPayment) => storage.set(STORAGE_KEY, payment)

interface Ticket {
  trainType?: number | string
  paymentBusinessType?: number | string
  hasAccMealConfig?: boolean
}

const AI_TRAIN_TYPE = trainingProjects.ai.typeId
const TRAIN_TYPES_WITH_LODGING = [3, 4, AI_TRAIN_TYPE]

/** For tickets without a `paymentBusinessType`, by their `trainType`. */
const DEFAULT_QUERY_TYPES: Record<number, QueryType> = {
  1: QUERY_TYPE.TICKET,
  2: QUERY_TYPE.EXAM_TRAINING,
  3: QUERY_TYPE.CAMP,
  4: QUERY_TYPE.OTHER_CAMP,
  5: QUERY_TYPE.SUMMIT,
  6: QUERY_TYPE.SOJOURN,
}

/** The number by which the server finds the payment for a ticket. Throws an error for the user if the ticket can't be paid. */
export function trainingQueryType(ticket: Ticket): QueryType {
  const trainType = Number(ticket.trainType)
  const ownQueryType = Number(ticket.paymentBusinessType)
  if (trainType === AI_TRAIN_TYPE && ownQueryType !== QUERY_TYPE.AI_TRAINING)
    throw new RequestError('AI短视频支付业务配置缺失或不一致')
  const queryType = ownQueryType > 0 ? (ownQueryType as QueryType) : DEFAULT_QUERY_TYPES[trainType]
  if (!queryType) throw new RequestError('无法确认门票支付类型，请重新加载')
  return queryType
}

/**
 * Stores the order for a ticket, for the result page. It has to run before the user pays. If the user books lodging next,
 * it returns the payment that the server has to confirm before that.
 */
export function storeTicketOrder(
  ticket: Ticket,
  ticketId: number | string,
  { orderCode, orderId, payType }: { orderCode: string; orderId: number | string; payType: Method },
): TrainingPayment | undefined {
  const queryType = trainingQueryType(ticket)
  const trainType = Number(ticket.trainType)
  if (trainType === AI_TRAIN_TYPE && !ticket.hasAccMealConfig) throw new RequestError('AI短视频住宿配置未完成')
  storeOrder({ orderNo: orderCode, orderId, method: payType, queryType })

  const hasLodging = ticket.hasAccMealConfig && TRAIN_TYPES_WITH_LODGING.includes(trainType)
  if (!hasLodging) {
    storage.remove(STORAGE_KEY)
    return undefined
  }
  const payment: TrainingPayment = {
    ticketId,
    orderCode,
    paymentBusinessType: queryType,
    nextUrl: `${projectOf(trainType).lodging}?ticketId=${ticketId}`,
  }
  storeTrainingPayment(payment)
  return payment
}

/**
 * Waits until the server has confirmed the payment, and opens the next page. If that takes too long, it opens the page that
 * shows how the order stands. A user who has opened another page meanwhile stays there. Resolves with whether the payment
 * is confirmed.
 */
export async function finishTrainingPayment(payment: TrainingPayment): Promise<boolean> {
  const { ticketId, nextUrl, lodging, free } = payment
  const order = payQueryOf(payment)
  const page = topPage.value

  const closeOverlay = showLoadingOverlay('正在确认支付结果', page?.key)
  const isConfirmed = await waitForConfirmation(payment, order)
  closeOverlay()

  const storedPayment = storage.get<TrainingPayment>(STORAGE_KEY)
  if (storedPayment?.orderCode === order.orderNo) storage.remove(STORAGE_KEY)
  if (!isConfirmed) toast('支付结果确认中，请稍后在报名详情继续')
  else if (free) toast('购买成功')

  if (topPage.value === page) {
    const project = trainingProjects[nextUrl.includes('/aiShortVideo/') ? 'ai' : 'deveruvo']
    // The next page of a lodging payment shows its order, so it opens in any case.
    const opensNextPage = isConfirmed || lodging
    await replace(opensNextPage ? nextUrl : `${project.detail}?id=${ticketId}`)
  }
  return isConfirmed
}

/** What the payment itself doesn't say is taken from the order that was stored last. */
function payQueryOf({ orderCode, payType, paymentBusinessType, lodging }: TrainingPayment): PayQuery {
  const storedOrder = readStoredOrder()
  return {
    orderNo: orderCode ?? storedOrder.orderNo ?? '',
    method: payType ?? storedOrder.method ?? METHOD.WECHAT,
    queryType: lodging ? QUERY_TYPE.LODGING : (paymentBusinessType ?? storedOrder.queryType),
  }
}

const MAX_ATTEMPTS = 8
const RETRY_INTERVAL_MS = 600

async function waitForConfirmation(payment: TrainingPayment, order: PayQuery): Promise<boolean> {
  for (let attempt = 1; attempt <= MAX_ATTEMPTS; attempt++) {
    if (attempt > 1) await wait(RETRY_INTERVAL_MS)
    const isConfirmed = await isPaymentConfirmed(payment, order).catch(() => false)
    if (isConfirmed) return true
  }
  return false
}

/** The server has to have both the money and the booking. */
async function isPaymentConfirmed(payment: TrainingPayment, order: PayQuery): Promise<boolean> {
  const hasMoney = payment.free || (await isPaid(order))
  const hasBooking = payment.lodging
    ? await isLodgingBooked(payment.ticketId, order.orderNo)
    : await isTicketBooked(payment.ticketId)
  return hasMoney && hasBooking
}

async function isTicketBooked(trainingTicketId: number | string): Promise<boolean> {
  const status = await getTrainingTicketUserStatus({ trainingTicketId })
  return Boolean(status.hasPaidTicket)
}

async function isLodgingBooked(ticketId: number | string, orderNo: string): Promise<boolean> {
  const { orderStatus, unpaidOrderInfo } = await getTrainAccMealOrderDetail({ ticketId })
  const hasPaidOrder = orderStatus === 1 || orderStatus === 2
  // The user may have booked before, and this order is an additional one.
  const isOrderUnpaid = String(unpaidOrderInfo?.orderCode) === String(orderNo)
  return hasPaidOrder && !isOrderUnpaid
}
