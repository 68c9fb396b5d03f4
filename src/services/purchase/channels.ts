import type { WechatAnswer } from '@/apis/records/payment'
import { back, push, topPage, type Page } from '@/navigation'
import { toast } from '@/platform/feedback'
import { isInstalled } from '@/platform/otherApps'
import { openCashierMiniProgram, payWithAlipay, payWithWechat, type WechatOrder } from '@/platform/payment'
import { onReturnWithoutResult } from '@/platform/returnWithoutResult'
import { METHOD, type Method } from '@/services/payCodes'
import type { Amount } from '@/utils/prices'
import { applyEvent } from './paymentChanges'
import { applyResult, fetchAndApplyResult } from './paymentResults'
import { getPayments, type Payment } from './payments'
import { isPending, type PayOutcome } from './paymentStates'
import { getOrderFields, isPaidWithAlipay, prepayEndpoints, purposes } from './purposes'
import type { Order, Purpose } from './types'

/**
 * Opens the channels that take the money: WeChat, Alipay, the cashier (a mini program in
 * WeChat), and the page for bank cards.
 */

const CARD_PAGE = 'pages/shoping/fastPayment/paymentList'

/** Why the user can't pay with this method, as a message for them. Empty if they can. */
export async function getMethodError(purpose: Purpose, method?: Method): Promise<string> {
  if (!method) return '当前未配置支付方式'
  if (method === METHOD.CARD) return ''
  if (isPaidWithAlipay({ purpose, method })) return (await isInstalled('alipay')) ? '' : '请安装支付宝'
  return (await isInstalled('wechat')) ? '' : '请先安装微信'
}

/** `storedLater`: the channel is open. Once the user has paid there, it stores its result, see `channelResults.ts`. */
type ChannelResponse = PayOutcome | 'storedLater'
/** Asks the user for the money. */
type OpenChannel = () => Promise<ChannelResponse>

/**
 * Loads from the server what the channel needs, and resolves with a function that
 * opens it. No money can move before that.
 */
export async function prepareChannel(payment: Payment, order: Order, amount: Amount, page: Page): Promise<OpenChannel> {
  const { purpose, method } = payment
  const settings = purposes[purpose]
  const { business, orderType } = settings
  const request = { type: orderType, ...getOrderFields(business, order), ...order.payFields, payType: method }

  if (method === METHOD.CARD) {
    const payInfo = {
      ...request,
      type: settings.cardOrderType ?? orderType,
      ...order.cardFields,
      businessType: business,
      paymentAmount: amount,
    }
    return async () => {
      void push(CARD_PAGE, { payInfo }) // the card page is the top page from now on, even while it is loading
      topPage.value!.handlers.unload.add(() => void fetchAndApplyResult(payment))
      return 'storedLater'
    }
  }
  if (method === METHOD.CASHIER && !settings.hasNoCashier) {
    return async () => {
      await openCashierMiniProgram({ ...request, businessType: business })
      if (settings.closesForCashier && topPage.value === page) await back()
      return 'storedLater'
    }
  }
  if (isPaidWithAlipay(payment)) {
    const alipayOrder = await settings.loadAlipayOrder!(order)
    return () => payWithAlipay(alipayOrder)
  }
  const response = await prepayEndpoints[business](request)
  return () => payWithWechat(toWechatOrder(response as WechatAnswer))
}

const toWechatOrder = (response: WechatAnswer): WechatOrder => ({
  prepayid: response.prepayId,
  appid: response.appId,
  partnerid: response.partnerId,
  package: response.packageValue,
  noncestr: response.nonceStr,
  timestamp: response.timeStamp,
  sign: response.sign,
})

/**
 * Opens the channel and acts on its result. If the user returns to the app without a
 * result, the app asks the server for it.
 */
export async function payThroughChannel(payment: Payment, openChannel: OpenChannel) {
  const stopWatching = watchReturnWithoutResult(payment)
  try {
    const response = await openChannel()
    if (response === 'storedLater') return
    stopWatching()
    await applyResult(payment, response === 'unknown' ? 'returnedWithoutResult' : response)
  } catch (error) {
    console.error(error)
    stopWatching()
    toast(`${isPaidWithAlipay(payment) ? '支付宝' : '微信'}支付失败，请重新支付`)
    applyEvent(payment, 'unpaid')
  }
}

/** Asks for the result whenever the user returns to the app, until the payment is no longer pending. */
function watchReturnWithoutResult(payment: Payment): () => void {
  // The card page is part of this app, so nobody returns from it.
  if (payment.method === METHOD.CARD) return () => {}

  function resolveIfPending() {
    const isStillPending = getPayments().some((stored) => stored.createdAt === payment.createdAt && isPending(stored))
    if (isStillPending) void fetchAndApplyResult(payment)
    else stopWatching()
  }
  // The cashier has stored its result when the user is back. The results of WeChat
  // and Alipay may arrive a moment later.
  const timeoutMs = payment.method === METHOD.CASHIER ? 0 : undefined
  const stopWatching = onReturnWithoutResult(resolveIfPending, timeoutMs)
  return stopWatching
}
