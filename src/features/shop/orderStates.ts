import { ORDER_STATE } from '@/apis/records/shop'
import type { IconName } from '@/components/icon/glyphs'
import { CONFIRMING_RESULT, isOrderAwaitingConfirmation } from '@/services/purchase'

/** What the user can do with an order. There is a button for each operation. */
export type OrderOperation = 'pay' | 'cancel' | 'confirmReceipt' | 'delete'

/** How the app shows an order. */
interface OrderView {
  /** The state in the list of orders. */
  text: string
  /** The state on the order's own page, with `note` below it. */
  heading: string
  note?: string
  icon: IconName
  operations: OrderOperation[]
  /** Nothing was sold. The page shows the order in gray. */
  isVoid?: true
  isPaid?: true
  isShipped?: true
}

const VIEWS: Record<number, OrderView | undefined> = {
  [ORDER_STATE.CANCELED]: {
    text: '已取消',
    heading: '订单已取消',
    icon: 'x-circle',
    operations: ['delete'],
    isVoid: true,
  },
  [ORDER_STATE.UNPAID]: { text: '待付款', heading: '等待买家付款', icon: 'wallet', operations: ['cancel', 'pay'] },
  [ORDER_STATE.PAID]: {
    text: '待发货',
    heading: '已支付',
    note: '等待卖家发货',
    icon: 'package',
    operations: [],
    isPaid: true,
  },
  [ORDER_STATE.SHIPPED]: {
    text: '待收货',
    heading: '已发货',
    note: '等待卖家收货',
    icon: 'truck',
    operations: ['confirmReceipt'],
    isPaid: true,
    isShipped: true,
  },
  [ORDER_STATE.RECEIVED]: {
    text: '已完成',
    heading: '订单已完成',
    icon: 'seal-check',
    operations: [],
    isPaid: true,
    isShipped: true,
  },
  [ORDER_STATE.CLOSED]: {
    text: '已关闭',
    heading: '订单已关闭',
    icon: 'x-circle',
    operations: ['delete'],
    isVoid: true,
  },
}
const UNKNOWN_STATE: OrderView = { text: '', heading: '', icon: 'receipt', operations: [] }

/** The user has paid, but the server doesn't know of the payment yet, and still calls the order unpaid. */
const AWAITING_CONFIRMATION: OrderView = {
  text: CONFIRMING_RESULT,
  heading: CONFIRMING_RESULT,
  note: '已经付款，请不要重复支付',
  icon: 'clock-fill',
  operations: [],
}

/** `orderState` is one of `ORDER_STATE`. */
export function getOrderView({ orderState = 0, orderNo }: { orderState?: number; orderNo?: string }): OrderView {
  if (orderState === ORDER_STATE.UNPAID && isOrderAwaitingConfirmation(orderNo)) return AWAITING_CONFIRMATION
  return VIEWS[orderState] ?? UNKNOWN_STATE
}
