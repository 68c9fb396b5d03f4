import { config } from '@/config'
import { withAppInBackground } from '../appState'
import type { PaymentResult } from '../payment'
import { setMockLaunchArguments } from '../launchArguments'
import { stayPendingIfUndefined, showMockApp } from './mockApps'

/**
 * Mocks of the apps that take money. They talk to the mock server as a real payment app does to the real one: they load
 * the bill, and report the payment before this app gets the result.
 */

interface Bill {
  title: string
  orderNo: string
  amount: string
}

/** `order` is what a real payment app would get: an id or a signed string, by which the server finds the bill. */
export async function payInMockApp(title: string, order: string): Promise<PaymentResult> {
  const bill = await loadBill(order)
  // The user stays in the mock app until it has reported the payment, so this app remains in the background until then.
  const result = await withAppInBackground(() => askForPayment(title, order, bill))
  return stayPendingIfUndefined(result)
}

/**
 * Resolves as soon as the cashier is open. Its result arrives in the launch arguments; after an error there is none.
 */
export async function openMockCashier(order: string): Promise<void> {
  const bill = await loadBill(order)
  withAppInBackground(async () => {
    const result = await askForPayment('微信支付收银台', order, bill)
    if (result) setMockLaunchArguments(result === 'paid' ? 'success' : 'error')
  }).catch(() => undefined)
}

/** Resolves with undefined when the user returned without a result. */
async function askForPayment(title: string, order: string, bill: Bill): Promise<PaymentResult | undefined> {
  const isConfirmed = await showMockApp({
    title,
    rows: [
      { label: '商品', value: bill.title },
      { label: '订单编号', value: bill.orderNo },
      { label: '金额', value: `¥${bill.amount}` },
    ],
    confirm: '确认支付',
    cancel: '取消支付',
    hasReturnButton: true,
  })
  if (isConfirmed === undefined) return undefined
  if (!isConfirmed) return 'unpaid'
  // If this fails, the user has paid and the app gets an error, which happens with real payment apps too.
  await post('/channel/notice', { order })
  return 'paid'
}

const loadBill = (order: string) => post<Bill>('/channel/bill', { order })

async function post<T>(path: string, fields: Record<string, string>): Promise<T> {
  const response = await fetch(config.API + path, { method: 'POST', body: new URLSearchParams(fields) })
  const { code, msg, data } = (await response.json()) as { code: number; msg: string; data: T }
  if (code !== 0) throw new Error(msg)
  return data
}
