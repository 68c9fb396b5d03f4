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
import type { PayMethod } from '@/services/payCodes'
import type { Amount } from '@/utils/prices'
import { getOrderFields, prepayEndpoints } from './orderRequests'
import { applyEvent } from './paymentChanges'
import { fetchAndHandleResult, handleResult } from './paymentResults'
import { getPayments, isSamePayment, type Payment } from './payments'
import { isPending, type PayOutcome } from './paymentStates'
import { getChannel, purposeSettings } from './purposes'
import type { Order, Purpose } from './types'

const CARD_PAGE = 'pages/shoping/fastPayment/paymentList'

/** Returns a message for the user if they can't pay with this method, and otherwise an empty string. */
export async function getMethodError(purpose: Purpose, method: PayMethod | undefined): Promise<string> {
  if (!method) return '当前未配置支付方式'
  switch (getChannel({ purpose, method })) {
    case 'bank':
      return ''
    case 'alipay':
      return (await isInstalled('alipay')) ? '' : '请安装支付宝'
    case 'wechat':
    case 'cashier':
      return (await isInstalled('wechat')) ? '' : '请先安装微信'
  }
}

/**
 * `storedLater`: the user is paying in the channel, which stores its result when they have finished. See
 * `channelResults.ts`.
 */
type ChannelResponse = PayOutcome | 'storedLater'

/** Asks the user for the money. Rejects if the channel can't be opened. */
type OpenChannel = () => Promise<ChannelResponse>

/**
 * Loads from the server what the channel needs, and resolves with a function that opens it. No money can move before
 * that.
 */
export async function prepareChannel(payment: Payment, order: Order, amount: Amount, page: Page): Promise<OpenChannel> {
  const { businessType, loadAlipayOrder } = purposeSettings[payment.purpose]
  switch (getChannel(payment)) {
    case 'bank':
      return async () => openCardPage(payment, order, amount)
    case 'cashier':
      return () => openCashier(payment, order, page)
    case 'alipay': {
      const alipayOrder = await loadAlipayOrder!(order) // `getChannel` has checked that it exists.
      return () => payWithAlipay(alipayOrder)
    }
    case 'wechat': {
      const response = await prepayEndpoints[businessType](getPayFields(payment, order))
      return () => payWithWechat(toWechatOrder(response as WechatPrepayment))
    }
  }
}

/** The fields with which all channels but Alipay are asked for the payment. Later fields replace earlier ones. */
function getPayFields({ purpose, method }: Payment, order: Order): Fields {
  const { businessType, orderType } = purposeSettings[purpose]
  return { type: orderType, ...getOrderFields(businessType, order), ...order.payFields, payType: method }
}

function openCardPage(payment: Payment, order: Order, amount: Amount): ChannelResponse {
  const { businessType, orderType, cardOrderType } = purposeSettings[payment.purpose]
  const payInfo = {
    ...getPayFields(payment, order),
    type: cardOrderType ?? orderType,
    ...order.cardFields,
    businessType,
    paymentAmount: amount,
  }
  void push(CARD_PAGE, { payInfo })
  // `push` has made the card page the top page immediately, even though the page is still loading.
  topPage.value!.handlers.unload.add(() => void fetchAndHandleResult(payment))
  return 'storedLater'
}

async function openCashier(payment: Payment, order: Order, page: Page): Promise<ChannelResponse> {
  const { businessType, closesForCashier } = purposeSettings[payment.purpose]
  await openCashierMiniProgram({ ...getPayFields(payment, order), businessType })
  if (closesForCashier && topPage.value === page) await back()
  return 'storedLater'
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
    // The cashier is a part of WeChat, and the card page always opens.
    const appName = getChannel(payment) === 'alipay' ? '支付宝' : '微信'
    toast(`${appName}支付失败，请重新支付`)
    // Not `handleResult`, which would show another message and may leave the page.
    applyEvent(payment, 'unpaid')
    return
  }
  if (response === 'storedLater') return
  stopWatching()
  await handleResult(payment, response === 'unknown' ? 'noResultYet' : response)
}

/**
 * Asks for the result whenever the user returns to the app, until the payment is no longer pending. Returns a function
 * that stops this.
 */
function watchReturnWithoutResult(payment: Payment): () => void {
  const channel = getChannel(payment)
  // The card page is part of this app, so nobody returns from it.
  if (channel === 'bank') return () => {}

  const askForResult = () => {
    const isStillPending = getPayments().some((stored) => isSamePayment(stored, payment) && isPending(stored))
    if (isStillPending) void fetchAndHandleResult(payment)
    else stopWatching()
  }
  // The cashier has stored its result before the user is back. WeChat and Alipay may report theirs a moment later, for
  // which `onReturnWithoutResult` waits by default.
  const timeoutMs = channel === 'cashier' ? 0 : undefined
  const stopWatching = onReturnWithoutResult(askForResult, timeoutMs)
  return stopWatching
}
