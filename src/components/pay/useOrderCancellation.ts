import { undefinedIfRejected } from '@/apis/http'
import { useSubmission } from '@/composables'
import { ensureUnpaid, markOrderClosed } from '@/services/purchase'

interface CancellationOptions<T> {
  sendCancellation(order: T, signal: AbortSignal): Promise<unknown>
  /**
   * Loads the number of the user's unpaid order, of which there is at most one. Runs only if the response to the
   * cancellation was lost, to find out whether the order was canceled.
   */
  fetchUnpaidOrderNo(): Promise<string | undefined>
  onCanceled(order: T): unknown
  /** Keeps the submission locked after a success, for pages that close then. */
  lockAfterSuccess?: boolean
}

/**
 * Returns a submission that cancels an unpaid order. It fails if the user has already paid, even if the server doesn't
 * know it yet.
 */
export function useOrderCancellation<T extends { orderNo?: string }>(options: CancellationOptions<T>) {
  const { sendCancellation, fetchUnpaidOrderNo, onCanceled, lockAfterSuccess } = options
  return useSubmission({
    verb: '取消',
    isIdempotent: true,
    lockAfterSuccess,
    async send(order: T, signal) {
      await ensureUnpaid(order.orderNo)
      return sendCancellation(order, signal)
    },
    lostResponseCheck: {
      async wasReceived({ orderNo }) {
        // The server may reject this request if the user has no unpaid order. After other errors, such as a lost
        // connection, the order's state stays unknown.
        const unpaidOrderNo = await undefinedIfRejected(fetchUnpaidOrderNo())
        const isStillUnpaid = unpaidOrderNo === orderNo
        return !isStillUnpaid
      },
    },
    onSuccess(order: T) {
      markOrderClosed(order.orderNo)
      return onCanceled(order)
    },
  })
}
