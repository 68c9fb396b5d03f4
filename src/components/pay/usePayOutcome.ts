import { onScopeDispose, shallowRef, watch } from 'vue'
import { useAction } from '@/composables'
import {
  fetchIsPaid,
  isOrderAwaitingConfirmation,
  isOrderConfirmed,
  type PayOutcome,
  type PayQuery,
} from '@/services/purchase'

/** After this time without a result, the page says that the result isn't known, so that the user can go on. */
const CONFIRM_TIMEOUT_MS = 8000

/**
 * For a page that shows whether an order was paid. `refresh` asks the server, and does nothing once the order is known
 * to be paid. `outcome` is `undefined` until there is a first result. `onResult` runs each time the server has
 * answered.
 */
export function usePayOutcome(order: PayQuery, onResult: (isPaid: boolean) => unknown) {
  const outcome = shallowRef<PayOutcome>()
  const isKnownPaid = () => outcome.value === 'paid'

  function setResult(isPaid: boolean) {
    outcome.value = isPaid ? 'paid' : 'unpaid'
    return onResult(isPaid)
  }

  const refresh = useAction(async () => {
    if (isKnownPaid()) return
    let isPaid: boolean
    try {
      isPaid = await fetchIsPaid(order)
    } catch (error) {
      if (isKnownPaid()) return
      const isFirstRequest = outcome.value === undefined
      if (!isFirstRequest) throw error // `useAction` shows the user what went wrong.
      outcome.value = 'unknown'
      return
    }
    if (isKnownPaid()) return // The payment was confirmed while the request was running.
    if (isPaid || isOrderConfirmed(order.orderNo)) await setResult(true)
    else if (isOrderAwaitingConfirmation(order.orderNo)) showUnknownAfterTimeout()
    else await setResult(false)
  })

  // If the user has paid and the server doesn't know it yet, `services/purchase` keeps asking the server. This page
  // only waits for the confirmation.
  watch(
    () => isOrderConfirmed(order.orderNo),
    (isConfirmed) => {
      if (isConfirmed && !isKnownPaid()) return setResult(true)
    },
  )
  let timer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(timer))
  function showUnknownAfterTimeout() {
    clearTimeout(timer)
    timer = setTimeout(() => {
      outcome.value ??= 'unknown'
    }, CONFIRM_TIMEOUT_MS)
  }

  return { outcome, refresh }
}
