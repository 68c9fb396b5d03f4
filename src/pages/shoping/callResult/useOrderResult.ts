import { computed } from 'vue'
import { usePayOutcome } from '@/components/pay/usePayOutcome'
import { onLoad, onShow, onUnload, usePage } from '@/navigation'
import { orderToShow, trainingPaymentToFinish } from '@/services/handovers/payment'
import { toPayQuery, type PayOutcome } from '@/services/purchase'
import { finishTrainingPayment } from '@/services/training'
import { getNextSteps } from './nextSteps'
import type { ResultOrder } from './resultOrder'

/**
 * The result of a payment, and where the user can go from there. `onOrderPaid` runs when the server has confirmed the
 * payment.
 *
 * After the payment for a training, the next page opens by itself. This page then stays empty, and
 * `redirectsToTraining` is true.
 */
export function useOrderResult(order: ResultOrder, onOrderPaid: () => unknown) {
  const { query } = usePage()
  const knownOutcome = parseOutcome(query.state)

  /** Runs when the server has said whether the order is paid. */
  async function onResult(isPaid: boolean) {
    orderToShow.remove('method', 'queryType', 'businessId', 'lodgingTicketId')
    if (isPaid) await onOrderPaid()
  }
  const { outcome, refresh } = usePayOutcome(toPayQuery(order), onResult)
  // `onResult` doesn't run if the outcome is already known. Each payment replaces the other fields, but only a payment
  // for lodging replaces this one.
  onUnload(() => orderToShow.remove('lodgingTicketId'))

  const trainingPayment = trainingPaymentToFinish.get()
  const isTrainingOrder = trainingPayment !== undefined && String(trainingPayment.orderCode) === order.orderNo
  // If the outcome isn't known yet, `finishTrainingPayment` waits for it.
  const redirectsToTraining = isTrainingOrder && knownOutcome !== 'unpaid'
  onLoad(() => {
    if (redirectsToTraining) void finishTrainingPayment(trainingPayment)
    else trainingPaymentToFinish.remove() // This payment has failed, or the stored one belongs to an earlier order.
  })
  onShow(() => {
    if (redirectsToTraining) return
    if (knownOutcome) outcome.value = knownOutcome
    else void refresh()
  })

  const nextSteps = computed(() => getNextSteps(order, query, outcome.value))
  return { outcome, refresh, nextSteps, redirectsToTraining }
}

/** Returns the outcome if the page that has opened this one knows it already. */
function parseOutcome(state: string | undefined): PayOutcome | undefined {
  if (state === 'true') return 'paid'
  if (state === 'false') return 'unpaid'
  return undefined
}
