import { shallowRef } from 'vue'
import { useAction } from '@/habits'
import { isPaid, type PayOutcome, type PayQuery } from '@/services/purchase'

/** How an order stands: asked again as often as wanted, but only until it is paid. `answered` runs after every answer. */
export function usePayOutcome(order: PayQuery, answered: (paid: boolean) => unknown) {
  const outcome = shallowRef<PayOutcome>()
  const ask = useAction(async () => {
    if (outcome.value === 'paid') return
    try {
      const paid = await isPaid(order)
      outcome.value = paid ? 'paid' : 'unpaid'
      await answered(paid)
    } catch (error) {
      if (outcome.value) throw error // asked again: the member hears why there is no answer
      outcome.value = 'unknown'
    }
  })
  return { outcome, ask }
}
