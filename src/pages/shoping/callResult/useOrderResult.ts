import { computed } from 'vue'
import { usePayOutcome } from '@/components/pay/usePayOutcome'
import { onLoad, onShow, onUnload, usePage } from '@/navigation'
import { orderToShow, trainingPaymentToFinish } from '@/services/handovers/payment'
import { toPayQuery } from '@/services/purchase'
import { finishTrainingPayment } from '@/services/training'
import { getNextSteps } from './nextSteps'
import type { ResultOrder } from './resultOrder'

/**
 * The result of a payment, and where the user can go from there. `onOrderPaid` runs when the server has confirmed the
 * payment.
 *
 * After the payment for a training, the next page opens by itself. This page then stays empty, and `opensTrainingPage`
 * is true.
 */
export function useOrderResult(order: ResultOrder, onOrderPaid: () => unknown) {
  const { query } = usePage()
  const { outcome, refresh } = usePayOutcome(toPayQuery(order), async (isPaid) => {
    // The next order must not find these fields.
    orderToShow.remove('method', 'queryType', 'businessId', 'lodgingTicketId')
    if (isPaid) await onOrderPaid()
  })
  // If the server was never asked, this field is still there.
  onUnload(() => orderToShow.remove('lodgingTicketId'))

  const trainingPayment = trainingPaymentToFinish.get()
  const isTrainingOrder = trainingPayment !== undefined && String(trainingPayment.orderCode) === order.orderNo
  const opensTrainingPage = isTrainingOrder && query.state !== 'false'
  onLoad(() => {
    if (opensTrainingPage) void finishTrainingPayment(trainingPayment)
    else trainingPaymentToFinish.remove() // It has failed, or belongs to an earlier order.
  })
  onShow(() => {
    if (opensTrainingPage) return
    // The page that has opened this one may know the result already. Otherwise the server is asked.
    if (query.state === 'true') outcome.value = 'paid'
    else if (query.state === 'false') outcome.value = 'unpaid'
    else void refresh()
  })

  const nextSteps = computed(() => getNextSteps(order, query, outcome.value))
  return { outcome, refresh, nextSteps, opensTrainingPage }
}
