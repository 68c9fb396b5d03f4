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
 * Finds out whether an order was paid, for a page that shows the result. `refresh` asks the server, and does nothing
 * once the order is known to be paid. `onResult` runs each time the page learns that the order is paid or unpaid.
 *
 * `outcome` is `undefined` until there is a first result. It is `unknown` if the server can't be asked, or if it takes
 * long to confirm the payment.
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
    const isPaid = await requestIsPaid()
    // The request has failed, or the payment was confirmed while it was running.
    if (isPaid === undefined || isKnownPaid()) return
    if (isPaid || isOrderConfirmed(order.orderNo)) await setResult(true)
    else if (isOrderAwaitingConfirmation(order.orderNo)) waitForConfirmation()
    else await setResult(false)
  })

  /**
   * Asks the server whether the order is paid. Resolves with `undefined` if the request fails. If the page already
   * shows an outcome, throws the error instead.
   */
  async function requestIsPaid(): Promise<boolean | undefined> {
    try {
      return await fetchIsPaid(order)
    } catch (error) {
      if (isKnownPaid()) return undefined
      if (outcome.value !== undefined) throw error // `useAction` shows the user what went wrong.
      outcome.value = 'unknown'
      return undefined
    }
  }

  // If the user has paid and the server doesn't know it yet, `services/purchase` keeps asking the server. This page
  // only waits for the confirmation.
  let confirmTimer: ReturnType<typeof setTimeout> | undefined
  function waitForConfirmation() {
    // An earlier request has found the order unpaid, and the user has paid since. They must not pay again.
    if (outcome.value === 'unpaid') outcome.value = 'unknown'
    clearTimeout(confirmTimer)
    confirmTimer = setTimeout(() => {
      outcome.value ??= 'unknown'
    }, CONFIRM_TIMEOUT_MS)
  }
  onScopeDispose(() => clearTimeout(confirmTimer))
  watch(
    () => isOrderConfirmed(order.orderNo),
    (isConfirmed) => {
      if (isConfirmed && !isKnownPaid()) return setResult(true)
    },
  )

  return { outcome, refresh }
}
