import { config } from '@/config'
import { onForegroundChange } from './appState'
import { callPhone, isPackagedApp } from './bridge'
import { launchMiniProgram } from './miniProgram'

/** Paying in another app: WeChat, Alipay, or the cashier mini program inside WeChat. */

/** `unpaid`: the user cancelled. `unknown`: the money may have been taken, so the server has to be asked. */
export type PaymentResult = 'paid' | 'unpaid' | 'unknown'

/** The fields that WeChat expects. */
export interface WechatOrder {
  prepayid: string
  appid: string
  partnerid: string
  package: string
  noncestr: string
  timestamp: string
  sign: string
}

declare module './bridge' {
  interface BridgeCalls {
    payWithWechat(order: WechatOrder): PaymentResult
    /** `order` is the text that the server has signed. */
    payWithAlipay(order: string): PaymentResult
  }
}

/** Rejects when WeChat couldn't be opened. */
export const payWithWechat = (order: WechatOrder): Promise<PaymentResult> =>
  openPaymentApp<PaymentResult>(async () => {
    if (isPackagedApp()) return callPhone('payWithWechat', order)
    const { payInMockApp } = await import('./browser/mockPayment')
    return payInMockApp('微信支付', order.prepayid)
  }, 'unknown')

/** Rejects when Alipay couldn't be opened. */
export const payWithAlipay = (order: string): Promise<PaymentResult> =>
  openPaymentApp<PaymentResult>(async () => {
    if (isPackagedApp()) return callPhone('payWithAlipay', order)
    const { payInMockApp } = await import('./browser/mockPayment')
    return payInMockApp('支付宝支付', order)
  }, 'unknown')

/** Resolves once the cashier is open. Later it reopens this app with "success" or "error" as launch arguments. */
export async function openCashierMiniProgram(payInfo: Record<string, unknown>): Promise<void> {
  const order = JSON.stringify(payInfo)
  if (!isPackagedApp()) {
    const { openMockCashier } = await import('./browser/mockPayment')
    return openMockCashier(order)
  }
  const cashier = {
    originalId: config.WX_MINI_ORIGINAL_ID ?? '',
    type: config.WX_MINI_TYPE ?? 0,
    // The cashier reads the order as it is, not URL-encoded.
    path: `${config.WX_MINI_PAY_PATH}?payInfo=${order}`,
  }
  await openPaymentApp(() => launchMiniProgram(cashier), undefined)
}

/**
 * Runs `open`, which opens another app and waits for its result. That app may report an error after it has taken the
 * money, so an error only counts if the user never got there. Otherwise the result is `resultAfterError`.
 */
async function openPaymentApp<T>(open: () => Promise<T>, resultAfterError: T): Promise<T> {
  let wasOpened = false
  const stopListening = onForegroundChange((isInForeground) => {
    if (!isInForeground) wasOpened = true
  })
  try {
    return await open()
  } catch (error) {
    if (!wasOpened) throw error
    return resultAfterError
  } finally {
    stopListening()
  }
}
