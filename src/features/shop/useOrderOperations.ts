import { isRefusal, RequestError, RESPONSE_CODE } from '@/apis/http'
import { ORDER_STATE } from '@/apis/records/shop'
import { cancelOrder, confirmReceipt, deleteOrder, getOrderDetail } from '@/apis/shop'
import { useAction, useHandIn } from '@/habits'
import { dialog, type DialogOptions } from '@/platform/feedback'
import { promoteIdForOrder } from '@/services/promotion'
import { makeSureUnpaid, noteClosed, RESULT_PAGE, usePurchase } from '@/services/purchase'
import type { Operation } from './orderStates'
import { cashOffer, productOf } from './payment'
import { roomOf } from './roomOrders'

/** What the operations have to know of an order. */
interface OrderAtHand {
  orderId: number
  orderNo: string
  orderState?: number
  cash?: number
  /** When it closes unless it is paid, in ms. */
  closes?: number
  /** Of its first goods. */
  name?: string
}
type OrderId = Pick<OrderAtHand, 'orderId' | 'orderNo' | 'orderState'>
type Change = Exclude<Operation, 'pay'>

interface ChangeRules {
  verb: string
  send: typeof deleteOrder
  /** The state that it leaves the order in; a deleted one has none. */
  leads?: number
  question: DialogOptions
}

const CHANGES: Record<Change, ChangeRules> = {
  delete: { verb: '删除', send: deleteOrder, question: { text: '确定删除订单？' } },
  cancel: {
    verb: '取消',
    send: cancelOrder,
    leads: ORDER_STATE.CANCELLED,
    question: {
      text: '确定取消该订单？',
      cancelText: '再想想',
      prefersCancel: true,
      confirmColor: 'var(--text-faint)',
    },
  },
  receive: {
    verb: '确认收货',
    send: confirmReceipt,
    leads: ORDER_STATE.RECEIVED,
    question: { text: '确定已收到商品？' },
  },
}

/** An order's state by the server's records; nothing where it has no such order. */
const stateNow = ({ orderId }: OrderId) =>
  getOrderDetail({ orderId }, { ignoreToast: true }).then(
    (found) => found?.orderInfo?.orderState,
    (error) => {
      if (!isRefusal(error)) throw error
    },
  )

interface OrderOperations {
  /** The server has agreed. */
  changed(change: Change, order: OrderId): unknown
  /** The server has refused: the order isn't what the page shows. */
  outdated(): unknown
}

/** The buttons of an order, in the list and on its own page. */
export function useOrderOperations({ changed, outdated }: OrderOperations) {
  let paying: OrderAtHand

  const purchase = usePurchase('goods', {
    product: () => productOf(paying.orderNo, paying.name),
    target: () => RESULT_PAGE,
    stranded: (_, failure) => isRefusal(failure) && outdated(),
    order() {
      const { orderNo, orderId } = paying
      const room = roomOf(orderNo)
      const request = { promoteId: promoteIdForOrder(), ...room.fields }
      return { orderNo, orderId, request, card: { orderId }, live: room.isOpen }
    },
  })

  async function pay(order: OrderAtHand) {
    if (purchase.locked) return
    paying = order
    await purchase.offer(cashOffer(order.cash, order.closes))
  }

  const useChange = (what: Change) => {
    const { verb, send, leads } = CHANGES[what]
    return useHandIn({
      verb,
      single: true,
      row: ({ orderId }: OrderId) => orderId,
      async send(order, signal) {
        const { orderId, orderNo, orderState } = order
        if (what === 'cancel') await makeSureUnpaid(orderNo)
        // This refusal comes as an answer. Anything but a plain yes has to show in the order itself.
        if ((await send({ orderId, orderState }, { signal })) !== true && (await stateNow(order)) !== leads)
          throw new RequestError(`${verb}失败，请稍后再试`, { code: RESPONSE_CODE.SUCCESS })
      },
      arrived: async (order) => (await stateNow(order)) === leads,
      refused: outdated,
      done(order) {
        if (what === 'cancel') noteClosed(order.orderNo)
        return changed(what, order)
      },
    })
  }
  const changes = { delete: useChange('delete'), cancel: useChange('cancel'), receive: useChange('receive') }

  async function change(what: Change, { orderId, orderNo, orderState }: OrderId) {
    const { confirmed } = await dialog({ title: '提示', showCancel: true, ...CHANGES[what].question })
    if (confirmed) await changes[what]({ orderId, orderNo, orderState })
  }

  const operate = useAction(
    (what: Operation, order: OrderAtHand) => (what === 'pay' ? pay(order) : change(what, order)),
    { row: (what, { orderId }) => (what === 'pay' ? what : orderId) },
  )
  return { purchase, operate }
}
