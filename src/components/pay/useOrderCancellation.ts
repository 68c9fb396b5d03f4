import { undefinedIfRejected } from '@/apis/http'
import { useSubmission } from '@/composables'
import { ensureUnpaid, markOrderClosed } from '@/services/purchase'

interface CancellationOptions<T> {
  send(order: T, signal: AbortSignal): Promise<unknown>
  /**
   * Loads the number of the user's unpaid order. It runs after a lost response: if the user has no such order any more,
   * it was canceled.
   */
  fetchUnpaidOrderNo(): Promise<string | undefined>
  onSuccess(order: T): unknown
  lockAfterSuccess?: boolean
}

/**
 * Returns the submission that cancels an unpaid order. It fails if the server turns out to be receiving a payment for
 * it.
 */
export const useOrderCancellation = <T extends { orderNo?: string }>({
  send,
  fetchUnpaidOrderNo,
  onSuccess,
  lockAfterSuccess,
}: CancellationOptions<T>) =>
  useSubmission({
    verb: '取消',
    isIdempotent: true,
    lockAfterSuccess,
    async send(order: T, signal) {
      await ensureUnpaid(order.orderNo)
      return send(order, signal)
    },
    lostResponseCheck: {
      async wasReceived({ orderNo }) {
        // The server may reject this request if the user has no unpaid order.
        const unpaidOrderNo = await undefinedIfRejected(fetchUnpaidOrderNo())
        return unpaidOrderNo !== orderNo
      },
    },
    onSuccess(order: T) {
      markOrderClosed(order.orderNo)
      return onSuccess(order)
    },
  })
