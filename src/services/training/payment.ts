import { RequestError } from '@/apis/http'
import { getTrainAccMealOrderDetail, getTrainingTicketUserStatus } from '@/apis/study'
import { replace, topPage } from '@/navigation'
import { cover, toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { METHOD, QUERY_TYPE, type Method, type QueryType } from '@/services/payCodes'
import { isPaid } from '@/services/payQuery'
import { readOrder, writeOrder } from '@/services/payStorage'
import { wait } from '@/utils/wait'
import { projectOf, trainingProjects } from './projects'

/** Tickets and lodging of a training. Only the server says when they are paid, and the next page opens then. */
export interface TrainingPayment {
  ticketId: number | string
  orderCode?: string
  /** By this number the server finds the payment. */
  paymentBusinessType?: QueryType
  /** Opened once it is paid. */
  nextUrl: string
  lodging?: boolean
  /** There was nothing to pay. */
  free?: boolean
  payType?: Method
}

const RECORD = 'trainingPaymentContext'

/** For the result page, which waits for the payment of this order in place of showing an outcome. */
export const keepTrainingPayment = (payment: TrainingPayment) => storage.set(RECORD, payment)

interface Ticket {
  trainType?: number | string
  paymentBusinessType?: number | string
  hasAccMealConfig?: boolean
}
/** By a ticket's `trainType`, where it names no number itself. */
const QUERY_TYPES: Record<number, QueryType> = {
  1: QUERY_TYPE.TICKET,
  2: QUERY_TYPE.EXAM_TRAINING,
  3: QUERY_TYPE.CAMP,
  4: QUERY_TYPE.OTHER_CAMP,
  5: QUERY_TYPE.SUMMIT,
  6: QUERY_TYPE.SOJOURN,
}
const AI = trainingProjects.ai.typeId
const WITH_LODGING = [3, 4, AI]

/** Fails, in words for the member, where the ticket can't be paid. */
export function trainingBusinessType({ trainType, paymentBusinessType }: Ticket): QueryType {
  const kind = Number(trainType)
  const named = Number(paymentBusinessType)
  if (kind === AI && named !== QUERY_TYPE.AI_TRAINING) throw new RequestError('AI短视频支付业务配置缺失或不一致')
  const type = named > 0 ? (named as QueryType) : QUERY_TYPES[kind]
  if (!type) throw new RequestError('无法确认门票支付类型，请重新加载')
  return type
}

/** Writes down what a ticket's payment is for, before it begins. Answers what to wait for, if lodging follows. */
export function prepareTrainingPayment(
  ticket: Ticket,
  ticketId: number | string,
  order: { orderCode: string; orderId: number | string; payType: Method },
): TrainingPayment | undefined {
  const paymentBusinessType = trainingBusinessType(ticket)
  const kind = Number(ticket.trainType)
  if (kind === AI && !ticket.hasAccMealConfig) throw new RequestError('AI短视频住宿配置未完成')
  const follows = WITH_LODGING.includes(kind) && ticket.hasAccMealConfig
  const payment = follows
    ? {
        ticketId,
        orderCode: order.orderCode,
        paymentBusinessType,
        nextUrl: `${projectOf(kind).lodging}?ticketId=${ticketId}`,
      }
    : undefined
  const { orderCode: orderNo, orderId, payType: method } = order
  writeOrder({ orderNo, orderId, method, queryType: paymentBusinessType })
  if (payment) keepTrainingPayment(payment)
  else storage.remove(RECORD)
  return payment
}

const TRIES = 8
const PAUSE_MS = 600

async function isSettled({ lodging, ticketId }: TrainingPayment, orderCode: string): Promise<boolean> {
  if (!lodging) return Boolean((await getTrainingTicketUserStatus({ trainingTicketId: ticketId })).hasPaidTicket)
  const { orderStatus, unpaidOrderInfo } = await getTrainAccMealOrderDetail({ ticketId })
  return (orderStatus === 1 || orderStatus === 2) && String(unpaidOrderInfo?.orderCode) !== String(orderCode)
}

/**
 * Asks until the server knows of the payment, then opens the next page; else the page that shows how it stands.
 * Answers whether it is paid. A member who has left meanwhile stays where they are.
 */
export async function finishTrainingPayment(payment: TrainingPayment): Promise<boolean> {
  const { ticketId, nextUrl, lodging, free } = payment
  const stored = readOrder()
  const orderNo = payment.orderCode ?? stored.orderNo ?? ''
  const method = payment.payType ?? stored.method ?? METHOD.WECHAT
  const queryType = lodging ? QUERY_TYPE.LODGING : (payment.paymentBusinessType ?? stored.queryType)
  const page = topPage.value
  const uncover = cover('正在确认支付结果', page?.key)

  const confirmed = async () => {
    const paid = free || (await isPaid({ orderNo, method, queryType }))
    return (await isSettled(payment, orderNo)) && paid
  }
  let done = false
  for (let tries = 0; tries < TRIES && !done; tries++) {
    if (tries) await wait(PAUSE_MS)
    done = await confirmed().catch(() => false)
  }
  uncover()
  if (storage.get<TrainingPayment>(RECORD)?.orderCode === orderNo) storage.remove(RECORD)
  if (!done) toast('支付结果确认中，请稍后在报名详情继续')
  else if (free) toast('购买成功')
  if (topPage.value === page) {
    const { detail } = trainingProjects[nextUrl.includes('/aiShortVideo/') ? 'ai' : 'deveruvo']
    await replace(done || lodging ? nextUrl : `${detail}?id=${ticketId}`)
  }
  return done
}
