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
  send: typeof deleteOrder
  /** What the server tells about the order after the change. */
  newState: number | 'notFound'
  /** The user has to confirm the change. */
  question: DialogOptions
}

const CHANGES: Record<OrderChange, ChangeSettings> = {
  delete: { verb: '删除', send: deleteOrder, newState: 'notFound', question: { text: '确定删除订单？' } },
  cancel: {
    verb: '取消',
    send: cancelOrder,
    newState: ORDER_STATE.CANCELED,
    question: {
      text: '确定取消该订单？',
      cancelText: '再想想',
      isCancelPrimary: true,
      confirmColor: 'var(--text-faint)',
    },
  },
  confirmReceipt: {
    verb: '确认收货',
    send: confirmReceipt,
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
  const submitChange = {
    delete: useSubmittedChange('delete', listeners),
    cancel: useSubmittedChange('cancel', listeners),
    confirmReceipt: useSubmittedChange('confirmReceipt', listeners),
  }

  return async (change: OrderChange, { orderId, orderNo, orderState }: ShownOrder) => {
    const { confirmed } = await showDialog({ title: '提示', showCancel: true, ...CHANGES[change].question })
    if (confirmed) await submitChange[change]({ orderId, orderNo, orderState })
  }
}

function useSubmittedChange(change: OrderChange, { onChanged, onOutdated }: OrderChangeListeners) {
  const { verb, send, newState } = CHANGES[change]
  const isInNewState = async (order: ShownOrder) => (await fetchOrderState(order)) === newState

  return useSubmission({
    verb,
    isIdempotent: true,
    getLockKey: ({ orderId }: ShownOrder) => orderId,
    async send(order, signal) {
      const { orderId, orderNo, orderState } = order
      if (change === 'cancel') await ensureUnpaid(orderNo)
      const response = await send({ orderId, orderState }, { signal })
      // Any other response than `true` may be a failure, even with the code of a success.
      const isDone = response === true || (await isInNewState(order))
      if (!isDone) throw new RequestError(`${verb}失败，请稍后再试`, 'rejected', { code: RESPONSE_CODE.SUCCESS })
    },
    lostResponseCheck: { wasReceived: isInNewState },
    onRejected: onOutdated,
    onSuccess(order) {
      if (change === 'cancel') markOrderClosed(order.orderNo)
      return onChanged(change, order)
    },
  })
}

async function fetchOrderState({ orderId }: ShownOrder): Promise<number | 'notFound'> {
  const order = await undefinedIfRejected(getOrderDetail({ orderId }, { ignoreToast: true }))
  return order?.orderInfo?.orderState ?? 'notFound'
}
