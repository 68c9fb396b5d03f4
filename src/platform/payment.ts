/** Paying in another app: WeChat, Alipay, or the cashier, which is a mini program inside WeChat. */

import { config } from '@/config'
import { onForegroundChange } from './appState'
import { callNative, isPackagedApp } from './bridge'
import { launchMiniProgram } from './miniProgram'

/** `unpaid`: the user canceled. `unknown`: the money may have been taken, so the server has to be asked. */
export type PaymentResult = 'paid' | 'unpaid' | 'unknown'

/** WeChat's number for the released version of a mini program, as opposed to a version for tests. */
const RELEASE_VERSION = 0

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

/** Lets the user pay with WeChat. Rejects when WeChat couldn't be opened. */
export const payWithWechat = (order: WechatOrder): Promise<PaymentResult> =>
  payInOtherApp(() => (isPackagedApp() ? callNative('payWithWechat', order) : payInMockApp('微信支付', order.prepayid)))

/**
 * Lets the user pay with Alipay. `signedOrder` is a text that the server has signed. Rejects when Alipay couldn't be
 * opened.
 */
export const payWithAlipay = (signedOrder: string): Promise<PaymentResult> =>
  payInOtherApp(() =>
    isPackagedApp() ? callNative('payWithAlipay', signedOrder) : payInMockApp('支付宝支付', signedOrder),
  )

async function payInMockApp(appName: string, billKey: string): Promise<PaymentResult> {
  const mockPayment = await import('./browser/mockPayment')
  return mockPayment.payInMockApp(appName, billKey)
}

/**
 * Opens another app, in which the user pays. If an error occurs after the user has left this app, the result is
 * `unknown`.
 */
async function payInOtherApp(openPaymentApp: () => Promise<PaymentResult>): Promise<PaymentResult> {
  const result = await ignoreErrorAfterLeaving(openPaymentApp)
  return result ?? 'unknown'
}

/**
 * Opens the cashier, and resolves once it is open. Later, the cashier reopens this app with "success" or "error" as
 * launch arguments.
 */
export async function openCashierMiniProgram(payInfo: Record<string, unknown>): Promise<void> {
  const payInfoJson = JSON.stringify(payInfo)
  if (!isPackagedApp()) {
    const { openMockCashier } = await import('./browser/mockPayment')
    return openMockCashier(payInfoJson)
  }
  // Only the configuration `testDev` lacks these settings.
  const cashier = {
    originalId: config.WX_MINI_ORIGINAL_ID ?? '',
    type: config.WX_MINI_TYPE ?? RELEASE_VERSION,
    // The cashier reads the JSON as it is, not URL-encoded.
    path: `${config.WX_MINI_PAY_PATH}?payInfo=${payInfoJson}`,
  }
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
