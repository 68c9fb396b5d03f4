import { usePage } from '@/navigation'
import { storage } from '@/platform/storage'
import { METHOD, type QueryType } from '@/services/payCodes'
import { isPaid, queryFor } from '@/services/payQuery'
import { pendingPayment, type PayOutcome } from './pending'
import { settle } from './settle'
import { leaveCardWord } from './word'

/** The card page's tie to the payment that it was opened for. The bank may answer when the page is gone and another purchase has begun. */
export function useCardOutcome(orderNo: string) {
  const page = usePage()
  const open = pendingPayment()
  const payment = open?.orderNo === orderNo ? open : undefined
  const query = queryFor({
    orderNo,
    method: METHOD.CARD,
    queryType: storage.get<QueryType>('queryType'),
    businessId: storage.get<number>('businessId'),
  })

  function tell(outcome: PayOutcome) {
    if (!page.view.gone) return leaveCardWord(orderNo, outcome)
    if (!payment || outcome === 'unknown') return
    // A refusal ends this attempt only, not a later one at the same order.
    if (outcome === 'paid' || pendingPayment()?.since === payment.since) void settle(payment, outcome)
  }

  return { tell, isPaid: () => isPaid(query) }
}
