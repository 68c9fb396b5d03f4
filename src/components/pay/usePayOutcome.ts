import { onScopeDispose, shallowRef, watch } from 'vue'
import { useAction } from '@/habits'
import { isOrderConfirming, isPaid, type PayOutcome, type PayQuery } from '@/services/purchase'

/** So long a page just waits for the server to hear of the money; then it says so, and lets the member go on. */
const PATIENCE_MS = 8000

/** How an order stands: asked again as often as wanted, but only until it is paid. `answered` runs after every answer. */
export function usePayOutcome(order: PayQuery, answered: (paid: boolean) => unknown) {
  const outcome = shallowRef<PayOutcome>()
  const confirming = () => isOrderConfirming(order.orderNo)
  let timer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(timer))

  const ask = useAction(async () => {
    if (outcome.value === 'paid') return
    try {
      const expected = confirming()
      const answer = await isPaid(order)
      if (!answer && confirming()) return wait()
      const paid = answer || expected // confirmed while this answer was on its way
      outcome.value = paid ? 'paid' : 'unpaid'
      await answered(paid)
    } catch (error) {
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
  watch(confirming, (still) => !still && ask())

  return { outcome, ask }
}
