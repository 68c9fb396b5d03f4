import { RequestError, RESPONSE_CODE, undefinedIfRejected } from '@/apis/http'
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
  endpoint: typeof deleteOrder
  /** The state of the order once the change is done. The server no longer finds a deleted order. */
  newState: number | 'notFound'
  /** The user has to confirm the change. */
  question: DialogOptions
  /** If this rejects, the change isn't sent. */
  beforeSending?(order: ShownOrder): Promise<unknown>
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
    beforeSending: ({ orderNo }) => ensureUnpaid(orderNo),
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

  return async (change: OrderChange, { orderId, orderNo, orderState }: ShownOrder) => {
    const { confirmed } = await showDialog({ title: '提示', showCancel: true, ...CHANGES[change].question })
    // Only these three fields, since a submission counts as repeated if its content is the same. The pages also pass
    // fields that change with each reload, such as the time that is left to pay.
    if (confirmed) await submissions[change]({ orderId, orderNo, orderState })
  }
}

function useChangeSubmission(change: OrderChange, { onChanged, onOutdated }: OrderChangeListeners) {
  const { verb, endpoint, newState, beforeSending, afterSuccess } = CHANGES[change]
  const isInNewState = async (order: ShownOrder) => (await fetchOrderState(order)) === newState

  return useSubmission({
    verb,
    isIdempotent: true,
    getLockKey: ({ orderId }: ShownOrder) => orderId,
    async send(order, signal) {
      const { orderId, orderState } = order
      await beforeSending?.(order)
      const response = await endpoint({ orderId, orderState }, { signal })
      // Any other response than `true` may be a failure, even with the code of a success.
      const isDone = response === true || (await isInNewState(order))
      // Such a failure counts as a rejection, so that `onOutdated` runs.
      if (!isDone) throw new RequestError(`${verb}失败，请稍后再试`, 'rejected', { code: RESPONSE_CODE.SUCCESS })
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
 * The server rejects the request for an order that doesn't exist. Other errors, such as a lost response, are thrown.
 */
async function fetchOrderState({ orderId }: ShownOrder): Promise<number | 'notFound'> {
  const order = await undefinedIfRejected(getOrderDetail({ orderId }, { ignoreToast: true }))
  return order?.orderInfo?.orderState ?? 'notFound'
}
