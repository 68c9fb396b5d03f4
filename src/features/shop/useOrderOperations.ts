import { isRejection, RequestError, RESPONSE_CODE } from '@/apis/http'
import { ORDER_STATE } from '@/apis/records/shop'
import { cancelOrder, confirmReceipt, deleteOrder, getOrderDetail } from '@/apis/shop'
import { useAction, useSubmission } from '@/composables'
import { showDialog, type DialogOptions } from '@/platform/feedback'
import { getPromoteIdForOrder } from '@/services/promotion'
import { ensureUnpaid, markOrderClosed, RESULT_PAGE, usePurchase } from '@/services/purchase'
import type { OrderOperation } from './orderStates'
import { createCashOffer, toOrderProduct } from './payment'
import { getLiveRoom } from './liveRoomOrders'

interface OrderId {
  orderId: number
  orderNo: string
  orderState?: number
}
/** What is needed to pay for an order. */
interface PayableOrder extends OrderId {
  /** The cash part of the price, in yuan. */
  cash?: number
  /** When an unpaid order closes, in ms. */
  expiresAt?: number
  /** The name of the first goods. */
  name?: string
}

type OrderChange = Exclude<OrderOperation, 'pay'>

interface ChangeRules {
  verb: string
  send: typeof deleteOrder
  /** The order's state after the change. A deleted order has none. */
  newState?: number
  /** The user has to confirm the change. */
  question: DialogOptions
}

const CHANGES: Record<OrderChange, ChangeRules> = {
  delete: { verb: '删除', send: deleteOrder, question: { text: '确定删除订单？' } },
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
  receive: {
    verb: '确认收货',
    send: confirmReceipt,
    newState: ORDER_STATE.RECEIVED,
    question: { text: '确定已收到商品？' },
  },
}

interface OrderOperationsOptions {
  /** The server has changed the order. */
  onChanged(change: OrderChange, order: OrderId): unknown
  /** The server has rejected the change or the payment, so the order isn't in the state that the page shows. */
  onOutdated(): unknown
}

/** What the buttons of an order do, in the list of orders and on the order's own page. */
export function useOrderOperations({ onChanged, onOutdated }: OrderOperationsOptions) {
  let orderToPay: PayableOrder

  const purchase = usePurchase('goods', {
    product: () => toOrderProduct(orderToPay.orderNo, orderToPay.name),
    target: () => RESULT_PAGE,
    onPaymentNotStarted(_, error) {
      if (isRejection(error)) return onOutdated()
    },
    createOrder() {
      const { orderNo, orderId } = orderToPay
      const room = getLiveRoom(orderNo)
      return {
        orderNo,
        orderId,
        payFields: { promoteId: getPromoteIdForOrder(), ...room.fields },
        cardFields: { orderId },
        isFromLiveRoom: room.canReturn,
      }
    },
  })

  async function pay(order: PayableOrder) {
    if (purchase.isLocked) return
    orderToPay = order
    await purchase.start(createCashOffer(order.cash, order.expiresAt))
  }

  const useOrderChange = (change: OrderChange) => {
    const { verb, send, newState } = CHANGES[change]
    const hasNewState = async (order: OrderId) => (await fetchOrderState(order)) === newState
    return useSubmission({
      verb,
      isUnique: true,
      lockKey: ({ orderId }: OrderId) => orderId,
      async send(order, signal) {
        const { orderId, orderNo, orderState } = order
        if (change === 'cancel') await ensureUnpaid(orderNo)
        // The server reports a failure as data other than `true`, with the code of a success. Then the order itself tells.
        const response = await send({ orderId, orderState }, { signal })
        if (response === true || (await hasNewState(order))) return
        throw new RequestError(`${verb}失败，请稍后再试`, 'rejected', { code: RESPONSE_CODE.SUCCESS })
      },
      receiptCheck: { wasReceived: hasNewState },
      onRejected: onOutdated,
      onSuccess(order) {
        if (change === 'cancel') markOrderClosed(order.orderNo)
        return onChanged(change, order)
      },
    })
  }
  const submitChange = {
    delete: useOrderChange('delete'),
    cancel: useOrderChange('cancel'),
    receive: useOrderChange('receive'),
  }

  async function changeOrder(change: OrderChange, { orderId, orderNo, orderState }: OrderId) {
    const { confirmed } = await showDialog({ title: '提示', showCancel: true, ...CHANGES[change].question })
    if (confirmed) await submitChange[change]({ orderId, orderNo, orderState })
  }

  const runOperation = useAction(
    (operation: OrderOperation, order: PayableOrder) =>
      operation === 'pay' ? pay(order) : changeOrder(operation, order),
    // Only one order can be paid for at a time, but several can be changed.
    { lockKey: (operation, { orderId }) => (operation === 'pay' ? 'pay' : orderId) },
  )
  return { purchase, runOperation }
}

/** Loads the state of an order from the server. Returns nothing if the server rejects the request: it has no such order. */
async function fetchOrderState({ orderId }: OrderId): Promise<number | undefined> {
  try {
    const order = await getOrderDetail({ orderId }, { ignoreToast: true })
    return order?.orderInfo?.orderState
  } catch (error) {
    if (isRejection(error)) return undefined
    throw error
  }
}
