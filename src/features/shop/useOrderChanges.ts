import { createRejection, RESPONSE_CODE, undefinedIfRejected, type Fields, type RequestOptions } from '@/apis/http'
import { ORDER_STATE } from '@/apis/records/shop'
import { cancelOrder, confirmReceipt, deleteOrder, getOrderDetail } from '@/apis/shop'
import { useSubmission } from '@/composables'
import { showDialog, type DialogOptions } from '@/platform/feedback'
import { ensureUnpaid, markOrderClosed } from '@/services/purchase'
import type { OrderOperation } from './orderStates'

export type OrderChange = Exclude<OrderOperation, 'pay'>

export interface ShownOrder {
  orderId: number
  orderNo: string
  /** The state that the page shows. The server rejects a change if the order is in another state by now. */
  orderState?: number
}

interface ChangeSettings {
  /** What the change is called in messages. */
  verb: string
  endpoint(fields: Fields, options: RequestOptions): Promise<unknown>
  /** The state of the order once the change is done. The server no longer finds a deleted order. */
  newState: number | 'notFound'
  /** The dialog in which the user has to confirm the change. */
  question: DialogOptions
  /** If this rejects, the change isn't sent. */
  beforeSending?(order: ShownOrder, signal: AbortSignal): Promise<unknown>
  afterSuccess?(order: ShownOrder): void
}

const CHANGES: Record<OrderChange, ChangeSettings> = {
  delete: { verb: '删除', endpoint: deleteOrder, newState: 'notFound', question: { text: '确定删除订单？' } },
  cancel: {
    verb: '取消',
    endpoint: cancelOrder,
    newState: ORDER_STATE.CANCELED,
    question: {
      text: '确定取消该订单？',
      cancelText: '再想想',
      isCancelPrimary: true,
      confirmColor: 'var(--text-faint)',
    },
    beforeSending: ({ orderNo }, signal) => ensureUnpaid(orderNo, signal),
    afterSuccess: ({ orderNo }) => markOrderClosed(orderNo),
  },
  confirmReceipt: {
    verb: '确认收货',
    endpoint: confirmReceipt,
    newState: ORDER_STATE.RECEIVED,
    question: { text: '确定已收到商品？' },
  },
}

export interface OrderChangeListeners {
  /** The server has changed the order. */
  onChanged(change: OrderChange, order: ShownOrder): unknown
  /** The server has rejected the change, because the order isn't in the state that the page shows. */
  onOutdated(): unknown
}

/** Returns a function that deletes or cancels an order, or confirms that the user has received the goods. */
export function useOrderChanges(listeners: OrderChangeListeners) {
  const submissions = {
    delete: useChangeSubmission('delete', listeners),
    cancel: useChangeSubmission('cancel', listeners),
    confirmReceipt: useChangeSubmission('confirmReceipt', listeners),
  }

  async function changeOrder(change: OrderChange, { orderId, orderNo, orderState }: ShownOrder) {
    const { confirmed } = await showDialog({ title: '提示', showCancel: true, ...CHANGES[change].question })
    // The pages also pass other fields, such as the time that is left to pay. With these, a retry would look like a new
    // request.
    if (confirmed) await submissions[change]({ orderId, orderNo, orderState })
  }
  return changeOrder
}

function useChangeSubmission(change: OrderChange, { onChanged, onOutdated }: OrderChangeListeners) {
  const { verb, endpoint, newState, beforeSending, afterSuccess } = CHANGES[change]
  const isInNewState = async (order: ShownOrder) => (await fetchOrderState(order)) === newState

  return useSubmission({
    verb,
    isSafeToResend: true,
    getLockKey: ({ orderId }: ShownOrder) => orderId,
    async send(order, signal) {
      const { orderId, orderState } = order
      await beforeSending?.(order, signal)
      const response = await endpoint({ orderId, orderState }, { signal })
      if (response === true) return
      // Any other response may mean a failure, although its code is that of a success. The state of the order tells.
      if (await isInNewState(order)) return
      throw createRejection({ code: RESPONSE_CODE.SUCCESS, msg: `${verb}失败，请稍后再试` }) // So `onOutdated` runs.
    },
    lostResponseCheck: { wasReceived: isInNewState },
    onRejected: onOutdated,
    onSuccess(order) {
      afterSuccess?.(order)
      return onChanged(change, order)
    },
  })
}

/**
 * Returns the current state, or `notFound` if the server rejects the request, as it does for a deleted order. Throws
 * other errors, such as a lost response or a missing login.
 */
async function fetchOrderState({ orderId }: ShownOrder): Promise<number | 'notFound'> {
  const order = await undefinedIfRejected(getOrderDetail({ orderId }, { ignoreToast: true }))
  return order?.orderInfo?.orderState ?? 'notFound'
}
