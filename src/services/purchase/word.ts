import { clearLaunchArguments, launchArguments } from '@/platform/runtime'
import { storage } from '@/platform/storage'
import { METHOD } from '@/services/payCodes'
import { hasLapsed, keepPayment, pendingPayment, type Payment, type PayOutcome } from './pending'

/**
 * The cashier reopens the app with "success" or "error", the card page leaves the same words in a record.
 * Neither names the order, so a word counts only where no other order can have left it.
 */

const CARD_WORD = 'fastPayStatus'
/** When a cashier was opened that hasn't been heard of since. */
const SILENT_CASHIER = 'cashierOpenSince'
const words = new Map<string | undefined, PayOutcome>([
  ['success', 'paid'],
  ['error', 'unpaid'],
])

export async function wordFor({ method, doubtful }: Payment): Promise<PayOutcome | undefined> {
  if (method === METHOD.CARD) return words.get(storage.get<string>(CARD_WORD))
  if (method !== METHOD.CASHIER || doubtful) return undefined
  const word = words.get(await launchArguments())
  if (word) storage.remove(SILENT_CASHIER)
  return word
}

export async function clearWord() {
  storage.remove(CARD_WORD)
  if (words.has(await launchArguments())) await clearLaunchArguments()
}

export const noteCashierOpened = () => storage.set(SILENT_CASHIER, Date.now())
export const cashierMayStillSpeak = () => !hasLapsed(storage.get<number>(SILENT_CASHIER) ?? 0)

/** `unknown`: the bank was asked for the money and hasn't answered. While another order is being paid, nothing is left. */
export function leaveCardWord(orderNo: string, outcome: PayOutcome) {
  const payment = pendingPayment()
  if (payment && payment.orderNo !== orderNo) return
  if (outcome === 'unknown') storage.remove(CARD_WORD)
  else storage.set(CARD_WORD, outcome === 'paid' ? 'success' : 'error')
  if (payment) keepPayment({ ...payment, unsure: outcome !== 'unpaid' })
}
