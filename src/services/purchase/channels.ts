import type { WechatAnswer } from '@/apis/records/payment'
import { back, onUnload, push, topPage, usePage, type Page } from '@/navigation'
import { toast } from '@/platform/feedback'
import { openCashierMiniProgram, payWithAlipay, payWithWechat, type WechatOrder } from '@/platform/payment'
import { onReturnWithoutResult } from '@/platform/returnWithoutResult'
import { isInstalled } from '@/platform/otherApps'
import { orderToShow } from '@/services/handovers'
import { METHOD, type Method } from '@/services/payCodes'
import { isPaid, toPayQuery } from '@/services/payQuery'
import type { Amount } from '@/utils/prices'
import { storeCardResult } from './channelResults'
import { applyResult, isPaidOnServer, payingPages, resolvePayment } from './paymentResults'
import { payments, type Payment } from './payments'
import { applyEvent, awaitsChannelResult, isPending, type PayOutcome } from './paymentStates'
import { isPaidWithAlipay, orderFields, prepay, purposes } from './purposes'
import type { Order, Purpose } from './types'

const CARD_PAGE = 'pages/shoping/fastPayment/paymentList'

/** Why the user can't pay with this method, as a message for them; empty if they can. */
export async function getMethodError(purpose: Purpose, method?: Method): Promise<string> {
  if (!method) return '当前未配置支付方式'
  if (method === METHOD.CARD) return ''
  if (isPaidWithAlipay({ purpose, method })) return (await isInstalled('alipay')) ? '' : '请安装支付宝'
  return (await isInstalled('wechat')) ? '' : '请先安装微信'
}

/**
 * Asks the user for the money. WeChat and Alipay resolve with the result. The cashier and the card page resolve with
 * nothing as soon as they are open, and store their result later.
 */
type OpenChannel = () => Promise<PayOutcome | void>

/** Loads from the server what the channel needs, and resolves with a function that opens it. No money can move before that. */
export async function prepareChannel(payment: Payment, order: Order, amount: Amount, page: Page): Promise<OpenChannel> {
  const { purpose, method } = payment
  const settings = purposes[purpose]
  const { business, orderType } = settings
  const request = { type: orderType, ...orderFields(business, order), ...order.payFields, payType: method }

  if (method === METHOD.CARD) {
    const payInfo = {
      ...request,
      type: settings.cardOrderType ?? orderType,
      ...order.cardFields,
      businessType: business,
      paymentAmount: amount,
    }
    return async () => {
      void push(CARD_PAGE, { payInfo })
      topPage.value!.handlers.unload.add(() => void resolvePayment(payment))
    }
  }
  if (method === METHOD.CASHIER && !settings.hasNoCashier) {
    return async () => {
      await openCashierMiniProgram({ ...request, businessType: business })
      if (settings.closesForCashier && topPage.value === page) await back()
    }
  }
  if (isPaidWithAlipay(payment)) {
    const alipayOrder = await settings.loadAlipayOrder!(order)
    return () => payWithAlipay(alipayOrder)
  }
  const response = await prepay[business](request)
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

/** Opens the channel and acts on its result. A user may also return without one; then the others who may know it are asked. */
export async function payThroughChannel(payment: Payment, openChannel: OpenChannel) {
  const { createdAt, method } = payment
  function resolveIfPending() {
    const isStillPending = payments().some((stored) => stored.createdAt === createdAt && isPending(stored))
    if (isStillPending) void resolvePayment(payment)
    else stopWatching()
  }
  let stopWatching = () => {}
  // The card page is part of this app, so nobody returns from it. The cashier has stored its result when the user is back.
  if (method === METHOD.CASHIER) stopWatching = onReturnWithoutResult(resolveIfPending, 0)
  else if (method !== METHOD.CARD) stopWatching = onReturnWithoutResult(resolveIfPending)

  try {
    const outcome = await openChannel()
    if (!outcome) return
    stopWatching()
    await applyResult(payment, outcome === 'unknown' ? 'returnedWithoutResult' : outcome)
  } catch (error) {
    console.error(error)
    stopWatching()
    toast(`${isPaidWithAlipay(payment) ? '支付宝' : '微信'}支付失败，请重新支付`)
    applyEvent(payment, 'unpaid')
  }
}

/**
 * For the card page, which reports the result of the payment that it was opened for. The bank may respond when the page is
 * closed and the user is buying something else.
 */
export function useCardResult(orderNo: string) {
  const page = usePage()
  const payment = payments().find((candidate) => candidate.orderNo === orderNo && isPending(candidate))
  // `prepareChannel` does this too, but not for a page that was restored after a restart of the app.
  if (payment && !payingPages.has(payment.createdAt)) onUnload(() => void resolvePayment(payment))
  const { queryType, businessId } = orderToShow.get()
  const storedQuery = toPayQuery({ orderNo, method: METHOD.CARD, queryType, businessId })

  return {
    /** `unknown`: the bank was asked for the money, and hasn't responded yet. */
    reportResult(outcome: PayOutcome) {
      if (page.view.isClosed) {
        if (payment && outcome !== 'unknown') void applyResult(payment, outcome)
        return
      }
      // The stored result names no order. It would be taken for that of another payment, if the user is paying for one.
      const awaitingPayment = payments().find(awaitsChannelResult)
      if (awaitingPayment && awaitingPayment.orderNo !== orderNo) return
      storeCardResult(outcome === 'unknown' ? undefined : outcome)
      if (payment && outcome !== 'paid') applyEvent(payment, outcome === 'unpaid' ? 'cardListOpened' : 'moneyRequested')
    },

    /** Whether the server has the money. Throws if the server can't be asked. */
    isPaid: () => (payment ? isPaidOnServer(payment) : isPaid(storedQuery)),
  }
}
