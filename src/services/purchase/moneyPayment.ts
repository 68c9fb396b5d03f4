import { toastIfMessageUnreadable } from '@/apis/http'
import { showLoadingOverlay, toast } from '@/platform/feedback'
import { PAY_METHOD } from '@/services/payCodes'
import type { Amount } from '@/utils/prices'
import { isZero } from './amounts'
import { clearChannelResult } from './channelResults'
import { getMethodError, payThroughChannel, prepareChannel } from './channels'
import { createPayment, trackPayment, withOrder } from './createPayment'
import { finishFreePayment, sendDeduction } from './freePayment'
import { isOrderComplete } from './orderRequests'
import type { Payment } from './payments'
import { purposeSettings } from './purposes'
import { storeOrderToShow } from './storeOrderToShow'
import { supersedeEarlierPayments } from './supersedePayments'
import type { Offer, Order, PaymentChoice, PurchaseContext } from './types'

export const ORDER_CLOSED = '订单已关闭'

function hasExpired({ expiresAt }: Offer): boolean {
  if (!expiresAt) return false // It never expires, or that isn't known.
  return expiresAt <= Date.now()
}

/** Creates the order and asks the channel for the money. Resolves as soon as the channel is open. */
export async function payWithMoney(context: PurchaseContext, choice: PaymentChoice, offer?: Offer) {
  if (offer && hasExpired(offer)) return toast(ORDER_CLOSED)
  const methodError = isZero(choice.amount) ? '' : await getMethodError(context.purpose, choice.method)
  if (methodError) return toast(methodError)

  const paymentWithoutOrder = createPayment(context, choice, offer)
  const response = await createOrder(context, choice, paymentWithoutOrder)
  if (response === 'alreadyPaid' || response === 'userInformed') return
  const { business } = purposeSettings[context.purpose]
  if (!response || !isOrderComplete(business, response)) return toast('订单没有生成，请稍后再试')

  // Some endpoints send a number, which would later not equal the same number as a string.
  const order = { ...response, orderNo: String(response.orderNo) }
  const amount = order.amount ?? choice.amount
  const payment = withOrder(paymentWithoutOrder, order, amount)
  storeOrderToShow(payment)
  if (payment.isFree) return finishFreePayment(context, payment)
  // The user had nothing to pay in the pay sheet, and so chose no method. But the order does cost something.
  if (!choice.method) return toast('当前未配置支付方式')
  return startChannel(context, payment, order, amount)
}

/**
 * If beans cover the price, the server takes them when it creates the order. If its response is lost, `sendDeduction`
 * finds out whether the server has taken them.
 */
async function createOrder(context: PurchaseContext, choice: PaymentChoice, payment: Payment) {
  const { options } = context
  const sendOrder = async () => options.createOrder(choice)
  const canCheckLostResponse = options.refreshOwnership !== undefined
  return payment.isFree && canCheckLostResponse ? sendDeduction(context, payment, sendOrder) : sendOrder()
}

async function startChannel(context: PurchaseContext, payment: Payment, order: Order, amount: Amount) {
  const openChannel = await prepareOrReport(context, payment, order, amount)
  const hasUserLeft = context.page.view.isClosed
  if (hasUserLeft) return

  // From here on, the user can pay.
  supersedeEarlierPayments(payment)
  await clearChannelResult() // The result of an earlier payment must not count for this one.
  trackPayment(context, payment, payment.method === PAY_METHOD.CARD ? 'cardListOpened' : 'moneyRequested')
  // Not awaited, since it ends only when the user returns from the channel.
  payThroughChannel(payment, openChannel).catch(console.error)
}

/** Prepares the channel. If that fails, the user is told, and the page learns that its order can't be paid now. */
async function prepareOrReport(
  { page, purpose, options }: PurchaseContext,
  payment: Payment,
  order: Order,
  amount: Amount,
) {
  const { loadingText } = purposeSettings[purpose]
  const closeOverlay = loadingText ? showLoadingOverlay(loadingText, page.key) : undefined
  try {
    return await prepareChannel(payment, order, amount, page).finally(closeOverlay)
  } catch (error) {
    toastIfMessageUnreadable(error)
    if (!page.view.isClosed) await options.onPaymentNotStarted?.(order, error)
    throw error
  }
}
