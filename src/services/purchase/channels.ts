/**
 * Opens the channels that take the money: WeChat, Alipay, the cashier (a mini program in WeChat), and the page for bank
 * cards.
 */

import type { Fields } from '@/apis/http'
import type { WechatPrepayment } from '@/apis/records/payment'
import { back, push, topPage, type Page } from '@/navigation'
import { toast } from '@/platform/feedback'
import { isInstalled } from '@/platform/otherApps'
import { openCashierMiniProgram, payWithAlipay, payWithWechat, type WechatOrder } from '@/platform/payment'
import { onReturnWithoutResult } from '@/platform/returnWithoutResult'
import { PAY_METHOD, type PayMethod } from '@/services/payCodes'
import type { Amount } from '@/utils/prices'
import { getOrderFields, prepayEndpoints } from './orderRequests'
import { applyEvent } from './paymentChanges'
import { applyResult, fetchAndApplyResult } from './paymentResults'
import { getPayments, isSamePayment, type Payment } from './payments'
import { isPending, type PayOutcome } from './paymentStates'
import { isPaidWithAlipay, purposeSettings } from './purposes'
import type { Order, Purpose } from './types'

const CARD_PAGE = 'pages/shoping/fastPayment/paymentList'

/** Returns a message for the user if they can't pay with this method, and otherwise an empty text. */
export async function getMethodError(purpose: Purpose, method?: PayMethod): Promise<string> {
  if (!method) return '当前未配置支付方式'
  if (method === PAY_METHOD.CARD) return ''
  if (isPaidWithAlipay({ purpose, method })) return (await isInstalled('alipay')) ? '' : '请安装支付宝'
  return (await isInstalled('wechat')) ? '' : '请先安装微信'
}

/**
 * `resultPending`: the user is paying in the channel, which stores its result when they have finished. See
 * `channelResults.ts`.
 */
type ChannelResponse = PayOutcome | 'resultPending'
/** Asks the user for the money. Rejects if the channel can't be opened. */
type OpenChannel = () => Promise<ChannelResponse>

/**
 * Loads from the server what the channel needs, and resolves with a function that opens it. No money can move before
 * that.
 */
export async function prepareChannel(payment: Payment, order: Order, amount: Amount, page: Page): Promise<OpenChannel> {
  const { business, hasNoCashier, loadAlipayOrder } = purposeSettings[payment.purpose]
  if (payment.method === PAY_METHOD.CARD) return () => openCardPage(payment, order, amount)
  if (payment.method === PAY_METHOD.CASHIER && !hasNoCashier) return () => openCashier(payment, order, page)
  if (isPaidWithAlipay(payment)) {
    const alipayOrder = await loadAlipayOrder!(order)
    return () => payWithAlipay(alipayOrder)
  }
  const response = await prepayEndpoints[business](getPayFields(payment, order))
  return () => payWithWechat(toWechatOrder(response as WechatPrepayment))
}

/** The fields with which all channels but Alipay are asked for the payment. */
function getPayFields({ purpose, method }: Payment, order: Order): Fields {
  const { business, orderType } = purposeSettings[purpose]
  return { type: orderType, ...getOrderFields(business, order), ...order.payFields, payType: method }
}

async function openCardPage(payment: Payment, order: Order, amount: Amount): Promise<ChannelResponse> {
  const { business, orderType, cardOrderType = orderType } = purposeSettings[payment.purpose]
  const payInfo = {
    ...getPayFields(payment, order),
    type: cardOrderType,
    ...order.cardFields,
    businessType: business,
    paymentAmount: amount,
  }
  void push(CARD_PAGE, { payInfo })
  // The card page is the top page from now on, even while it is loading.
  topPage.value!.handlers.unload.add(() => void fetchAndApplyResult(payment))
  return 'resultPending'
}

async function openCashier(payment: Payment, order: Order, page: Page): Promise<ChannelResponse> {
  const { business, closesForCashier } = purposeSettings[payment.purpose]
  await openCashierMiniProgram({ ...getPayFields(payment, order), businessType: business })
  if (closesForCashier && topPage.value === page) await back()
  return 'resultPending'
}

const toWechatOrder = (response: WechatPrepayment): WechatOrder => ({
  prepayid: response.prepayId,
  appid: response.appId,
  partnerid: response.partnerId,
  package: response.packageValue,
  noncestr: response.nonceStr,
  timestamp: response.timeStamp,
  sign: response.sign,
})

/**
 * Opens the channel and acts on its result. If the user returns to the app without a result, the app asks the server
 * for it.
 */
export async function payThroughChannel(payment: Payment, openChannel: OpenChannel) {
  const stopWatching = watchReturnWithoutResult(payment)
  let response: ChannelResponse
  try {
    response = await openChannel()
  } catch (error) {
    console.error(error)
    stopWatching()
    toast(`${isPaidWithAlipay(payment) ? '支付宝' : '微信'}支付失败，请重新支付`)
    applyEvent(payment, 'unpaid')
    return
  }
  if (response === 'resultPending') return
  stopWatching()
  await applyResult(payment, response === 'unknown' ? 'noResultYet' : response)
}

/** Asks for the result whenever the user returns to the app, until the payment is no longer pending. */
function watchReturnWithoutResult(payment: Payment): () => void {
  // The card page is part of this app, so nobody returns from it.
  if (payment.method === PAY_METHOD.CARD) return () => {}

  const askForResult = () => {
    const isStillPending = getPayments().some((stored) => isSamePayment(stored, payment) && isPending(stored))
    if (isStillPending) void fetchAndApplyResult(payment)
    else stopWatching()
  }
  // The cashier has stored its result before the user is back. WeChat and Alipay may report theirs a moment later, for
  // which `onReturnWithoutResult` waits by default.
  const stopWatching =
    payment.method === PAY_METHOD.CASHIER ? onReturnWithoutResult(askForResult, 0) : onReturnWithoutResult(askForResult)
  return stopWatching
}
