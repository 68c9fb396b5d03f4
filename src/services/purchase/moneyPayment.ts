import { toastIfNotShownYet } from '@/apis/http'
import { showLoadingOverlay, toast } from '@/platform/feedback'
import { PAY_METHOD } from '@/services/payCodes'
import type { Amount } from '@/utils/prices'
import { isZero } from './amounts'
import { clearChannelResult } from './channelResults'
import { getMethodError, payThroughChannel, prepareChannel } from './channels'
import { createPayment, trackPayment, withOrder } from './createPayment'
import { isOrderComplete } from './orderRequests'
import { applyEvent } from './paymentChanges'
import type { Payment } from './payments'
import { finishPaymentWithoutMoney, sendDeduction } from './paymentWithoutMoney'
import { purposeSettings } from './purposes'
import { storeOrderToShow } from './storeOrderToShow'
import { supersedeEarlierPayments } from './supersedePayments'
import type { Offer, Order, PaymentChoice, PurchaseContext } from './types'

export const ORDER_CLOSED = '订单已关闭'

function hasExpired({ expiresAt }: Offer): boolean {
  if (!expiresAt) return false // It never expires, or that isn't known.
  return expiresAt <= Date.now()
}

/** Creates the order and opens the channel that takes the money. Doesn't wait for the result of the payment. */
export async function buyWithMoney(context: PurchaseContext, choice: PaymentChoice, offer?: Offer) {
  if (offer && hasExpired(offer)) return toast(ORDER_CLOSED)
  const methodError = isZero(choice.amount) ? '' : await getMethodError(context.purpose, choice.method)
  if (methodError) return toast(methodError)

  const paymentWithoutOrder = createPayment(context, choice, offer)
  const response = await requestOrder(context, choice, paymentWithoutOrder)
  // Either the purchase is complete, or the page has told the user why they can't pay.
  if (response === 'alreadyPaid' || response === 'userInformed') return
  const { businessType } = purposeSettings[context.purpose]
  if (!response || !isOrderComplete(businessType, response)) return toast('订单没有生成，请稍后再试')

  // Some endpoints return a number, but order numbers are compared as strings.
  const order = { ...response, orderNo: String(response.orderNo) }
  const amount = order.amount ?? choice.amount
  const payment = withOrder(paymentWithoutOrder, order, amount)
  storeOrderToShow(payment)
  if (payment.needsNoMoney) return finishPaymentWithoutMoney(context, payment)
  if (isZero(choice.amount)) {
    // The order costs something, although the pay sheet has shown 0. So the request for beans hasn't paid it, and the
    // payment method hasn't been checked yet.
    applyEvent(payment, 'voided')
    const lateMethodError = await getMethodError(context.purpose, choice.method)
    if (lateMethodError) return toast(lateMethodError)
  }
  return startChannel(context, payment, order, amount)
}

/**
 * Creates the order. If beans cover the price, the server takes them at the same time. If its response is lost,
 * `sendDeduction` finds out whether the server has taken them.
 */
async function requestOrder(context: PurchaseContext, choice: PaymentChoice, payment: Payment) {
  const { options } = context
  const sendOrder = async () => options.getOrderToPay(choice)
  const canCheckLostResponse = options.refreshOwnership !== undefined
  if (!payment.needsNoMoney || !canCheckLostResponse) return sendOrder()

  const response = await sendDeduction(context, payment, sendOrder)
  // The server has refused the order, so it has taken no beans.
  if (response === 'userInformed') applyEvent(payment, 'voided')
  return response
}

async function startChannel(context: PurchaseContext, payment: Payment, order: Order, amount: Amount) {
  const openChannel = await prepareChannelOrTellPage(context, payment, order, amount)
  const hasUserLeft = context.page.view.isClosed
  if (hasUserLeft) return

  // From here on, the user can pay.
  supersedeEarlierPayments(payment)
  await clearChannelResult() // The result of an earlier payment must not count for this one.
  const startEvent = payment.method === PAY_METHOD.CARD ? 'cardListOpened' : 'moneyRequested'
  trackPayment(context, payment, startEvent)
  // Not awaited, since it ends only when the user returns from the channel.
  payThroughChannel(payment, openChannel).catch(console.error)
}

/**
 * Prepares the payment channel. If that fails, the user is told, and the page learns that its order can't be paid now.
 */
async function prepareChannelOrTellPage(
  { page, purpose, options }: PurchaseContext,
  payment: Payment,
  order: Order,
  amount: Amount,
) {
  const { loadingText } = purposeSettings[purpose]
  const closeOverlay = loadingText ? showLoadingOverlay(loadingText, page.key) : undefined
  try {
    // The overlay closes before `onPaymentNotStarted` runs, which may show something itself.
    return await prepareChannel(payment, order, amount, page).finally(closeOverlay)
  } catch (error) {
    // The user has already seen the server's message, unless it was only a code.
    toastIfNotShownYet(error)
    if (!page.view.isClosed) await options.onPaymentNotStarted?.(order, error)
    throw error
  }
}
