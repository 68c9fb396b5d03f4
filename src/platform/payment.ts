/** Paying in another app: WeChat, Alipay, or the cashier, which is a mini program inside WeChat. */

import { config } from '@/config'
import { onForegroundChange } from './appState'
import { callNative, isPackagedApp } from './bridge'
import { launchMiniProgram } from './miniProgram'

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
    payWithAlipay(signedOrder: string): PaymentResult
  }
}

/** Rejects when WeChat couldn't be opened. */
export const payWithWechat = (order: WechatOrder): Promise<PaymentResult> =>
  payInOtherApp(async () => {
    if (isPackagedApp()) return callNative('payWithWechat', order)
    const { payInMockApp } = await import('./browser/mockPayment')
    return payInMockApp('微信支付', order.prepayid)
  })

/** `signedOrder` is a text that the server has signed. Rejects when Alipay couldn't be opened. */
export const payWithAlipay = (signedOrder: string): Promise<PaymentResult> =>
  payInOtherApp(async () => {
    if (isPackagedApp()) return callNative('payWithAlipay', signedOrder)
    const { payInMockApp } = await import('./browser/mockPayment')
    return payInMockApp('支付宝支付', signedOrder)
  })

async function payInOtherApp(openPaymentApp: () => Promise<PaymentResult>): Promise<PaymentResult> {
  const result = await ignoreErrorAfterLeaving(openPaymentApp)
  return result ?? 'unknown'
}

/** Resolves once the cashier is open. Later it reopens this app with "success" or "error" as launch arguments. */
export async function openCashierMiniProgram(payInfo: Record<string, unknown>): Promise<void> {
  const payInfoJson = JSON.stringify(payInfo)
  if (!isPackagedApp()) {
    const { openMockCashier } = await import('./browser/mockPayment')
    return openMockCashier(payInfoJson)
  }
  // Only the server for developers lacks these settings, because it has no cashier.
  const { WX_MINI_ORIGINAL_ID: originalId = '', WX_MINI_TYPE: type = 0, WX_MINI_PAY_PATH: page } = config
  // The cashier reads the JSON as it is, not URL-encoded.
  const cashier = { originalId, type, path: `${page}?payInfo=${payInfoJson}` }
  await ignoreErrorAfterLeaving(() => launchMiniProgram(cashier))
}

/**
 * Runs an action that opens another app, and returns its result. Once the user has left this app, an error proves
 * nothing: the other app may have taken the money before it failed. So the result is `undefined` after such an error.
 */
async function ignoreErrorAfterLeaving<T>(openOtherApp: () => Promise<T>): Promise<T | undefined> {
  let hasUserLeft = false
  const stopListening = onForegroundChange((isInForeground) => {
    if (!isInForeground) hasUserLeft = true
  })
  try {
    return await openOtherApp()
  } catch (error) {
    if (!hasUserLeft) throw error
    return undefined
  } finally {
    stopListening()
  }
}
