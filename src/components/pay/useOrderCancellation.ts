import { undefinedIfRejected } from '@/apis/http'
import { useSubmission } from '@/composables'
import { ensureUnpaid, markOrderClosed } from '@/services/purchase'

interface CancellationOptions<T> {
  sendCancellation(order: T, signal: AbortSignal): Promise<unknown>

  /**
   * Loads the number of the user's unpaid order, of which there is at most one. Runs if the response to the
   * cancellation was lost, to find out whether the order is canceled.
   */
  fetchUnpaidOrderNo(): Promise<string | undefined>
  /**
   * Asks the server whether the order is paid. Runs after `fetchUnpaidOrderNo` if that returns no number, or that of
   * another order.
   */
  fetchIsPaid(order: T): Promise<boolean>

  onCanceled(order: T): unknown
  /** If true, the submission stays locked after a success. For pages that close then. */
  lockAfterSuccess?: boolean
}

/**
 * Returns a submission that cancels an unpaid order. It fails if the user has already paid, even if the server doesn't
 * know it yet.
 */
export function useOrderCancellation<T extends { orderNo: string }>(options: CancellationOptions<T>) {
  const { sendCancellation, fetchUnpaidOrderNo, fetchIsPaid, onCanceled, lockAfterSuccess } = options
  return useSubmission({
    verb: '取消',
    isSafeToResend: true,
    lockAfterSuccess,
    async send(order: T, signal) {
      await ensureUnpaid(order.orderNo, signal)
      return sendCancellation(order, signal)
    },
    lostResponseCheck: {
      /** Whether the server has canceled the order. */
      async wasReceived(order) {
        // The server may reject this request if the user has no unpaid order. After other errors, such as a lost
        // connection, the order's state stays unknown.
        const unpaidOrderNo = await undefinedIfRejected(fetchUnpaidOrderNo())
        if (unpaidOrderNo === order.orderNo) return false
        // The order is either canceled, or the user has paid for it meanwhile, for example on another phone.
        const isPaid = await fetchIsPaid(order)
        return !isPaid
      },
    },
    onSuccess(order: T) {
      markOrderClosed(order.orderNo)
      return onCanceled(order)
    },
  })
}
