import { ORDER_STATE } from '@/apis/records/shop'
import type { IconName } from '@/components/icon/glyphs'
import { CONFIRMING_RESULT, isOrderAwaitingConfirmation } from '@/services/purchase'
import type { CodeOf } from '@/utils/codes'

/** What the user can do with an order. There is a button for each operation. */
export type OrderOperation = 'pay' | 'cancel' | 'confirmReceipt' | 'delete'

/** How the app shows an order. */
interface OrderView {
  /** Names the state in the list of orders. */
  listLabel: string
  /** Names the state on the order's own page, with `note` below it. */
  heading: string
  note?: string
  icon: IconName
  operations: OrderOperation[]
  /** Whether the order is canceled or closed. Its page shows it in gray. */
  isVoid?: true
  /** Whether the server has recorded the payment. */
  isPaid?: true
  isShipped?: true
}

/** The view for each `orderState`. */
const VIEWS: Record<number, OrderView | undefined> = {
  [ORDER_STATE.CANCELED]: {
    listLabel: '已取消',
    heading: '订单已取消',
    icon: 'x-circle',
    operations: ['delete'],
    isVoid: true,
  },
  [ORDER_STATE.UNPAID]: { listLabel: '待付款', heading: '等待买家付款', icon: 'wallet', operations: ['cancel', 'pay'] },
  [ORDER_STATE.PAID]: {
    listLabel: '待发货',
    heading: '已支付',
    note: '等待卖家发货',
    icon: 'package',
    operations: [],
    isPaid: true,
  },
  [ORDER_STATE.SHIPPED]: {
    listLabel: '待收货',
    heading: '已发货',
    note: '等待卖家收货',
    icon: 'truck',
    operations: ['confirmReceipt'],
    isPaid: true,
    isShipped: true,
  },
  [ORDER_STATE.RECEIVED]: {
    listLabel: '已完成',
    heading: '订单已完成',
    icon: 'seal-check',
    operations: [],
    isPaid: true,
    isShipped: true,
  },
  [ORDER_STATE.CLOSED]: {
    listLabel: '已关闭',
    heading: '订单已关闭',
    icon: 'x-circle',
    operations: ['delete'],
    isVoid: true,
  },
}

const UNKNOWN_STATE_VIEW: OrderView = { listLabel: '', heading: '', icon: 'receipt', operations: [] }

/** The user has paid, but the server doesn't know of the payment yet, and still calls the order unpaid. */
const AWAITING_CONFIRMATION_VIEW: OrderView = {
  listLabel: CONFIRMING_RESULT,
  heading: CONFIRMING_RESULT,
  note: '已经付款，请不要重复支付',
  icon: 'clock-fill',
  operations: [],
}

/** Returns how the app shows an order. `orderState` is missing while the order is loading. */
export function getOrderView({
  orderState,
  orderNo,
}: {
  orderState?: CodeOf<typeof ORDER_STATE>
  orderNo?: string
}): OrderView {
  if (orderState === undefined) return UNKNOWN_STATE_VIEW
  if (orderState === ORDER_STATE.UNPAID && isOrderAwaitingConfirmation(orderNo)) return AWAITING_CONFIRMATION_VIEW
  return VIEWS[orderState] ?? UNKNOWN_STATE_VIEW
}
