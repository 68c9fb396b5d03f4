import { toastIfMessageEmpty } from '@/apis/http'
import { showLoadingOverlay, toast } from '@/platform/feedback'
import { METHOD } from '@/services/payCodes'
import type { Amount } from '@/utils/prices'
import { storeOrderToShow } from './afterPayment'
import { clearChannelResult } from './channelResults'
import { getMethodError, payThroughChannel, prepareChannel } from './channels'
import { settleEarlierPayments } from './earlierPayments'
import { ALREADY_FINISHED, finishFreePayment, sendTracked } from './freePayment'
import type { Payment } from './payments'
import { isOrderComplete, purposes } from './purposes'
import { withOrder, createPayment, isZero, trackPayment, type PurchaseContext } from './seller'
import type { Offer, Order, PaymentChoice } from './types'

export const ORDER_CLOSED = '订单已关闭'

/** Creates the order and asks the channel for the money. Resolves as soon as the channel is open. */
export async function payWithMoney(seller: PurchaseContext, choice: PaymentChoice, offer?: Offer) {
  const expiresAt = offer?.expiresAt || Infinity // 0 if the offer never expires
  if (expiresAt <= Date.now()) return toast(ORDER_CLOSED)
  const methodError = isZero(choice.amount) ? '' : await getMethodError(seller.purpose, choice.method)
  if (methodError) return toast(methodError)

  const draft = createPayment(seller, choice, offer)
  const created = await createOrder(seller, choice, draft)
  const isUserInformed = created === ALREADY_FINISHED || created === 'userInformed'
  if (isUserInformed) return
  if (!created || !isOrderComplete(seller.purpose, created)) return toast('订单没有生成，请稍后再试')

  // Some endpoints send a number, which would later not equal the same number as a string.
  const order = { ...created, orderNo: String(created.orderNo) }
  const amount = order.amount ?? choice.amount
  const payment = withOrder({ ...draft, isFree: isZero(amount) }, order)
  storeOrderToShow(payment)
  if (payment.isFree) return finishFreePayment(seller, payment)
  // The user had nothing to pay in the pay sheet, and so chose no method. But the order does cost something.
  if (!choice.method) return toast('当前未配置支付方式')

  const openChannel = await prepareOrReport(seller, payment, order, amount)
  const hasUserGivenUp = seller.page.view.isClosed
  if (hasUserGivenUp) return
  settleEarlierPayments(payment)
  await clearChannelResult()
  trackPayment(seller, payment, choice.method === METHOD.CARD ? 'cardListOpened' : 'moneyRequested')
  void payThroughChannel(payment, openChannel) // not awaited, since it ends only when the user returns from the channel
}

/**
 * If beans cover the price, the server takes them when it creates the order. `sendTracked` then finds out whether it
 * has taken them if the response is lost.
 */
async function createOrder(seller: PurchaseContext, choice: PaymentChoice, payment: Payment) {
  const sendOrder = async () => seller.options.createOrder(choice)
  const canCheckLostResponse = seller.options.refreshOwnership !== undefined
  return payment.isFree && canCheckLostResponse ? sendTracked(seller, payment, sendOrder) : sendOrder()
}

/** Prepares the channel. If that fails, the user is told, and the page learns that its order can't be paid now. */
async function prepareOrReport(
  { page, purpose, options }: PurchaseContext,
  payment: Payment,
  order: Order,
  amount: Amount,
) {
  const { loadingText } = purposes[purpose]
  const closeOverlay = loadingText ? showLoadingOverlay(loadingText, page.key) : undefined
  try {
    return await prepareChannel(payment, order, amount, page).finally(closeOverlay)
  } catch (error) {
    toastIfMessageEmpty(error)
    if (!page.view.isClosed) await options.onPaymentNotStarted?.(order, error)
    throw error
  }
}
