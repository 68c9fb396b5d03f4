import { onScopeDispose, shallowRef, watch } from 'vue'
import { useAction } from '@/composables'
import {
  isOrderAwaitingConfirmation,
  isOrderConfirmed,
  isPaid,
  type PayOutcome,
  type PayQuery,
} from '@/services/purchase'

/**
 * The page waits this long for the server to confirm a payment. After that it says that the result isn't known, so that
 * the user can go on.
 */
const CONFIRM_TIMEOUT_MS = 8000

/**
 * For a page that shows whether an order was paid. `refresh` asks the server, unless the order is known to be paid.
 * `outcome` is `undefined` until there is a first result. `onResult` runs whenever the server has said whether the
 * order is paid.
 */
export function usePayOutcome(order: PayQuery, onResult: (isPaid: boolean) => unknown) {
  const outcome = shallowRef<PayOutcome>()
  const isFinal = () => outcome.value === 'paid'

  function setResult(isOrderPaid: boolean) {
    outcome.value = isOrderPaid ? 'paid' : 'unpaid'
    return onResult(isOrderPaid)
  }

  const refresh = useAction(async () => {
    if (isFinal()) return
    try {
      const isOrderPaid = (await isPaid(order)) || isOrderConfirmed(order.orderNo)
      if (isFinal()) return // The payment was confirmed while the request was running.
      if (!isOrderPaid && isOrderAwaitingConfirmation(order.orderNo)) return startTimeout()
      await setResult(isOrderPaid)
    } catch (error) {
      if (isFinal()) return
      const isRetry = outcome.value !== undefined
      if (isRetry) throw error // `useAction` shows the user what went wrong.
      outcome.value = 'unknown'
    }
  })

  // The user has paid, but the server doesn't know that yet. `services/purchase` keeps asking the server. This page
  // only waits for its result.
  let timer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(timer))
  function startTimeout() {
    clearTimeout(timer)
    timer = setTimeout(() => {
      outcome.value ??= 'unknown'
    }, CONFIRM_TIMEOUT_MS)
  }
  watch(
    () => isOrderConfirmed(order.orderNo),
    (isConfirmed) => {
      if (isConfirmed && !isFinal()) return setResult(true)
    },
  )

  return { outcome, refresh }
}
