import { onScopeDispose, shallowRef, watch } from 'vue'
import { useAction } from '@/habits'
import { isOrderConfirmed, isOrderConfirming, isPaid, type PayOutcome, type PayQuery } from '@/services/purchase'

/** So long a page just waits for the server to hear of the money; then it says so, and lets the member go on. */
const PATIENCE_MS = 8000

/** How an order stands: asked again as often as wanted, but only until it is paid. `answered` runs after every answer. */
export function usePayOutcome(order: PayQuery, answered: (paid: boolean) => unknown) {
  const outcome = shallowRef<PayOutcome>()
  const confirming = () => isOrderConfirming(order.orderNo)
  const confirmed = () => isOrderConfirmed(order.orderNo)
  let timer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(timer))

  const isOver = () => outcome.value === 'paid'
  function settle(paid: boolean) {
    outcome.value = paid ? 'paid' : 'unpaid'
    return answered(paid)
  }

  const ask = useAction(async () => {
    if (isOver()) return
    try {
      const paid = (await isPaid(order)) || confirmed()
      if (isOver()) return // confirmed while this answer was on its way
      if (!paid && confirming()) return wait()
      await settle(paid)
    } catch (error) {
      if (isOver()) return
      if (outcome.value) throw error // asked again: the member hears why there is no answer
      outcome.value = 'unknown'
    }
  })

  /** The channel has said "paid": the order is asked about elsewhere, until the server says so too. */
  function wait() {
    clearTimeout(timer)
    timer = setTimeout(() => {
      outcome.value ??= 'unknown'
    }, PATIENCE_MS)
  }
  watch(confirmed, (now) => now && !isOver() && settle(true))

  return { outcome, ask }
}
