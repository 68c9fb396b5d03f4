/**
 * Mocks of WeChat Pay, Alipay and the cashier, which is a checkout page inside WeChat. Like real payment apps, they
 * load the bill from the server, and report the payment to the server before this app gets the result.
 */

import { config } from '@/config'
import { withAppInBackground } from '../appState'
import { setMockLaunchArguments } from '../launchArguments'
import type { PaymentResult } from '../payment'
import { showMockApp, stayPending } from './mockApps'

interface Bill {
  title: string
  orderNo: string
  amount: string
}

/**
 * Lets the user pay a bill in the mock of a payment app. `billKey` is what this app passes to the real payment app: an
 * id or a signed string by which the server finds the bill. If the user returns without a result, the promise stays
 * pending.
 */
export async function payInMockApp(appName: string, billKey: string): Promise<PaymentResult> {
  const bill = await loadBill(billKey)
  // `showMockApp` ends the background state when the user has confirmed. The outer call here keeps this app in the
  // background until the server knows of the payment.
  const result = await withAppInBackground(() => askForPayment(appName, billKey, bill))
  return result === 'noResult' ? stayPending() : result
}

/**
 * Opens the cashier, and resolves as soon as it is open. When the user returns, the app finds the result in its launch
 * arguments.
 */
export async function openMockCashier(billKey: string): Promise<void> {
  const bill = await loadBill(billKey)
  withAppInBackground(async () => {
    const result = await askForPayment('微信支付收银台', billKey, bill)
    if (result === 'noResult') return
    // This has to happen in the background: the app reads its launch arguments when it returns to the foreground.
    setMockLaunchArguments(result === 'paid' ? 'success' : 'error')
  }).catch(() => undefined) // The payment couldn't be reported, so there is no result.
}

/**
 * Opens a mock app in which the user pays a bill or cancels. Resolves with `noResult` if the user has left the mock app
 * with its return button. Rejects if the payment can't be reported to the server. The user has paid then, and the app
 * gets an error, which happens with real payment apps too.
 */
async function askForPayment(appName: string, billKey: string, bill: Bill): Promise<PaymentResult | 'noResult'> {
  const result = await showMockApp({
    title: appName,
    rows: [
      { label: '商品', value: bill.title },
      { label: '订单编号', value: bill.orderNo },
      { label: '金额', value: `¥${bill.amount}` },
    ],
    confirmText: '确认支付',
    cancelText: '取消支付',
    hasReturnButton: true,
  })
  if (result === 'noResult') return 'noResult'
  if (result === 'canceled') return 'unpaid'
  await reportPayment(billKey)
  return 'paid'
}

// The server calls the key "order". It isn't the order's number.
const loadBill = (billKey: string) => post<Bill>('/channel/bill', { order: billKey })
const reportPayment = (billKey: string) => post('/channel/notice', { order: billKey })

async function post<T>(path: string, fields: Record<string, string>): Promise<T> {
  const response = await fetch(config.API + path, { method: 'POST', body: new URLSearchParams(fields) })
  const { code, msg, data } = (await response.json()) as { code: number; msg: string; data: T }
  if (code !== 0) throw new Error(msg)
  return data
}
