import type { WechatAnswer } from '@/apis/records/payment'
import { back, push, topPage, type Page } from '@/navigation'
import { onAppState } from '@/platform/appState'
import { toast } from '@/platform/feedback'
import { openCashier, payWithAlipay, payWithWechat, type WechatOrder } from '@/platform/payment'
import { isInstalled } from '@/platform/runtime'
import { METHOD, type Method } from '@/services/payCodes'
import type { Amount } from '@/utils/prices'
import { isPending, type Payment, type PayOutcome } from './pending'
import { clearUp, dropPayment, settle } from './settle'
import { byAlipay, idsOf, prepay, trades } from './trades'
import type { Order, Purpose } from './types'
import { noteCashierOpened } from './word'

const CARD_PAGE = 'pages/shoping/fastPayment/paymentList'

/** Why there is no paying this way; nothing when there is. */
export async function hindrance(purpose: Purpose, method?: Method): Promise<string> {
  if (!method) return '当前未配置支付方式'
  if (method === METHOD.CARD) return ''
  if (byAlipay({ purpose, method })) return (await isInstalled('alipay')) ? '' : '请安装支付宝'
  return (await isInstalled('wechat')) ? '' : '请先安装微信'
}

const wechatOrder = (answer: WechatAnswer): WechatOrder => ({
  prepayid: answer.prepayId,
  appid: answer.appId,
  partnerid: answer.partnerId,
  package: answer.packageValue,
  noncestr: answer.nonceStr,
  timestamp: answer.timeStamp,
  sign: answer.sign,
})

/** Opens a channel. WeChat and Alipay answer the outcome; the cashier and the card page leave word when they are done. */
type Open = () => Promise<PayOutcome | void>

/** Asks the server for all that the channel wants, and answers how to open it. Until then no money can move. */
export async function prepare(payment: Payment, order: Order, amount: Amount, page: Page): Promise<Open> {
  const { purpose, method } = payment
  const trade = trades[purpose]
  const { business } = trade
  const request = { type: trade.type, ...idsOf(business, order), ...order.request, payType: method }

  if (method === METHOD.CARD) {
    const payInfo = {
      ...request,
      type: trade.cardType ?? trade.type,
      ...order.card,
      businessType: business,
      paymentAmount: amount,
    }
    return async () => {
      void push(CARD_PAGE, { payInfo })
      topPage.value!.handlers.unload.add(() => void clearUp(payment.orderNo))
    }
  }
  if (method === METHOD.CASHIER && !trade.noCashier) {
    return async () => {
      await openCashier({ ...request, businessType: business })
      noteCashierOpened()
      if (trade.leaves && topPage.value === page) await back()
    }
  }
  if (byAlipay(payment)) {
    const text = await trade.alipay!(order)
    return () => payWithAlipay(text)
  }
  const answer = await prepay[business](request)
  return () => payWithWechat(wechatOrder(answer as WechatAnswer))
}

/** How long a channel may take to answer once the member is back. */
const ANSWER_MS = 3000

/** Lets the member pay. Whoever comes back by hand, without an answer from the channel, is looked after as well. */
export async function launch(payment: Payment, open: Open) {
  const { orderNo, method } = payment
  let timer: ReturnType<typeof setTimeout> | undefined
  let returns = 0
  const stop = onAppState((shown) => {
    if (!isPending(payment)) return stop()
    if (!shown || method === METHOD.CARD) return
    const quiet = returns++ > 0
    timer = setTimeout(() => void clearUp(orderNo, quiet), method === METHOD.CASHIER ? 0 : ANSWER_MS)
  })
  const over = () => {
    clearTimeout(timer)
    stop()
  }
  try {
    const outcome = await open()
    if (!outcome) return
    over()
    await settle(payment, outcome)
  } catch (error) {
    console.error(error)
    over()
    toast(`${byAlipay(payment) ? '支付宝' : '微信'}支付失败，请重新支付`)
    await dropPayment(payment)
  }
}
