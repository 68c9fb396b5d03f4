import { config } from '@/config'
import { onForegroundChange } from './appState'
import { callPhone, isPackagedApp } from './bridge'
import { launchMiniProgram } from './miniProgram'

/** Paying in another app: WeChat, Alipay, or the cashier mini program inside WeChat. */

/** `unpaid`: the user canceled. `unknown`: the money may have been taken, so the server has to be asked. */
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
    /** `order` is the string that the server has signed. */
    payWithAlipay(order: string): PaymentResult
  }
}

/** Rejects when WeChat couldn't be opened. */
export async function payWithWechat(order: WechatOrder): Promise<PaymentResult> {
  const result = await runInOtherApp(async () => {
    if (isPackagedApp()) return callPhone('payWithWechat', order)
    const { payInMockApp } = await import('./browser/mockPayment')
    return payInMockApp('微信支付', order.prepayid)
  })
  return result ?? 'unknown'
}

/** Rejects when Alipay couldn't be opened. */
export async function payWithAlipay(order: string): Promise<PaymentResult> {
  const result = await runInOtherApp(async () => {
    if (isPackagedApp()) return callPhone('payWithAlipay', order)
    const { payInMockApp } = await import('./browser/mockPayment')
    return payInMockApp('支付宝支付', order)
  })
  return result ?? 'unknown'
}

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
  await runInOtherApp(() => launchMiniProgram(cashier))
}

/**
 * Runs an action that opens another app, and resolves with its result. Once the user has left this app, an error proves
 * nothing: the other app may have taken the money before it failed. After such an error, the promise resolves with
 * `undefined`.
 */
async function runInOtherApp<T>(action: () => Promise<T>): Promise<T | undefined> {
  let hasUserLeft = false
  const stopListening = onForegroundChange((isInForeground) => {
    if (!isInForeground) hasUserLeft = true
  })
  try {
    return await action()
  } catch (error) {
    if (!hasUserLeft) throw error
    return undefined
  } finally {
    stopListening()
  }
}
