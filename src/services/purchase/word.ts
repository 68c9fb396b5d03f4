import { clearLaunchArguments, launchArguments } from '@/platform/runtime'
import { storage } from '@/platform/storage'
import { keepPayment, pendingPayment, type Payment, type PayOutcome } from './pending'

/** The cashier reopens the app with "success" or "error", the card page leaves the same words in a record. Neither names the order. */

const CARD_WORD = 'fastPayStatus'
const words: Record<string, PayOutcome> = { success: 'paid', error: 'unpaid' }

export async function wordFor({ method, doubtful }: Payment): Promise<PayOutcome | undefined> {
  if (method === 7) return words[storage.get<string>(CARD_WORD) ?? '']
  return method === 6 && !doubtful ? words[await launchArguments()] : undefined
}

export async function clearWord() {
  storage.remove(CARD_WORD)
  if (words[await launchArguments()]) await clearLaunchArguments()
}

/** The card page tells how it went. `unknown`: the bank was asked for the money and hasn't answered. */
export function leaveCardWord(outcome: PayOutcome) {
  const payment = pendingPayment()
  if (outcome === 'unknown') storage.remove(CARD_WORD)
  else storage.set(CARD_WORD, outcome === 'paid' ? 'success' : 'error')
  if (payment) keepPayment({ ...payment, unsure: outcome === 'unknown' })
}
