import type { WechatAnswer } from '@/apis/records/payment'
import { back, onUnload, push, topPage, usePage, type Page } from '@/navigation'
import { toast } from '@/platform/feedback'
import { openCashier, payWithAlipay, payWithWechat, type WechatOrder } from '@/platform/payment'
import { onReturnByHand } from '@/platform/returnByHand'
import { isInstalled } from '@/platform/runtime'
import { METHOD, type Method } from '@/services/payCodes'
import { isPaid, queryFor } from '@/services/payQuery'
import { leaveCardWord, readOrder } from '@/services/payStorage'
import type { Amount } from '@/utils/prices'
import { clearUp, isKnown, payers, settle } from './clearUp'
import { payments, type Payment } from './payments'
import { awaitsWord, happen, isOpen, type PayOutcome } from './life'
import { byAlipay, idsOf, prepay, trades } from './trades'
import type { Order, Purpose } from './types'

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
      topPage.value!.handlers.unload.add(() => void clearUp(payment))
    }
  }
  if (method === METHOD.CASHIER && !trade.noCashier) {
    return async () => {
      await openCashier({ ...request, businessType: business })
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

/** Lets the member pay. Whoever comes back by hand, without an answer from the channel, is looked after as well. */
export async function launch(payment: Payment, open: Open) {
  const { method, since } = payment
  const look = () => {
    if (payments().some((one) => one.since === since && isOpen(one))) void clearUp(payment)
    else stop()
  }
  // The cashier has left its word by then, and the card page looks after itself.
  const stop = method === METHOD.CARD ? () => {} : onReturnByHand(look, method === METHOD.CASHIER ? 0 : undefined)
  try {
    const outcome = await open()
    if (!outcome) return
    stop()
    await settle(payment, outcome === 'unknown' ? 'unheard' : outcome)
  } catch (error) {
    console.error(error)
    stop()
    toast(`${byAlipay(payment) ? '支付宝' : '微信'}支付失败，请重新支付`)
    happen(payment, 'unpaid')
  }
}

/** The card page's tie to the payment that it was opened for. The bank may answer when the page is gone and another purchase has begun. */
export function useCardOutcome(orderNo: string) {
  const page = usePage()
  const awaited = () => payments().find(awaitsWord)
  const payment = payments().find((one) => one.orderNo === orderNo && isOpen(one))
  // After a restart the page that opened this one hears of nothing.
  if (payment && !payers.has(payment.since)) onUnload(() => void clearUp(payment))
  const { queryType, businessId } = readOrder()
  const query = queryFor({ orderNo, method: METHOD.CARD, queryType, businessId })

  /** `unknown`: the bank was asked for the money and hasn't answered. */
  function tell(outcome: PayOutcome) {
    if (page.view.gone) return payment && outcome !== 'unknown' && settle(payment, outcome)
    // While another order is being paid, nothing is left.
    if ((awaited()?.orderNo ?? orderNo) !== orderNo) return
    leaveCardWord(outcome === 'unknown' ? undefined : outcome)
    if (payment && outcome !== 'paid') happen(payment, outcome === 'unpaid' ? 'cards' : 'asked')
  }

  return { tell, isPaid: () => (payment ? isKnown(payment) : isPaid(query)) }
}
