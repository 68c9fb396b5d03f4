import { cancelOrder, confirmReceipt, deleteOrder } from '@/apis/shop'
import { useAction } from '@/habits'
import { dialog, type DialogOptions } from '@/platform/feedback'
import { liveOrder, liveTrade } from '@/services/live/contexts'
import { liveOrderFields } from '@/services/live/order'
import { promoteIdForOrder } from '@/services/promotion'
import { RESULT_PAGE, usePurchase } from '@/services/purchase'
import type { Operation } from './orderStates'
import { cashOffer, productOf } from './payment'

/** What the operations have to know of an order. */
interface OrderAtHand {
  orderId: number
  orderNo: string
  orderState?: number
  cash?: number
  /** Of its first goods. */
  name?: string
}
type Change = Exclude<Operation, 'pay'>

const CHANGES: Record<Change, { send: typeof deleteOrder; question: DialogOptions }> = {
  delete: { send: deleteOrder, question: { text: '确定删除订单？' } },
  cancel: {
    send: cancelOrder,
    question: {
      text: '确定取消该订单？',
      cancelText: '再想想',
      prefersCancel: true,
      confirmColor: 'var(--text-faint)',
    },
  },
  receive: { send: confirmReceipt, question: { text: '确定已收到商品？' } },
}

/** The buttons of an order, in the list and on its own page. `changed` hears what the server has agreed to. */
export function useOrderOperations(changed: (change: Change, order: OrderAtHand) => unknown) {
  let paying: OrderAtHand

  const purchase = usePurchase('goods', {
    product: () => productOf(paying.orderNo, paying.name),
    target: () => RESULT_PAGE,
    order() {
      const { orderNo, orderId } = paying
      const room = liveOrder.get() ?? liveTrade.get()
      const request = { promoteId: promoteIdForOrder(), ...liveOrderFields(room) }
      return { orderNo, orderId, request, card: { orderId }, live: room !== undefined }
    },
  })

  async function pay(order: OrderAtHand) {
    if (purchase.locked) return
    paying = order
    await purchase.offer(cashOffer(order.cash))
  }

  async function change(what: Change, order: OrderAtHand) {
    const { send, question } = CHANGES[what]
    const { confirmed } = await dialog({ title: '提示', showCancel: true, ...question })
    if (confirmed && (await send({ orderId: order.orderId, orderState: order.orderState })) === true)
      await changed(what, order)
  }

  const operate = useAction((what: Operation, order: OrderAtHand) =>
    what === 'pay' ? pay(order) : change(what, order),
  )
  return { purchase, operate }
}
