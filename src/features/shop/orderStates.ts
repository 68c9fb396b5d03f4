import { ORDER_STATE } from '@/apis/records/shop'
import type { IconName } from '@/components/icon/glyphs'
import { IN_DOUBT, isOrderConfirming } from '@/services/purchase'

export type Operation = 'delete' | 'cancel' | 'pay' | 'receive'

interface OrderState {
  /** In the list. */
  text: string
  /** On the order's page, with a line below it. */
  heading: string
  note?: string
  icon: IconName
  operations: Operation[]
  /** It came to nothing, and is drawn in grey. */
  void?: true
  paid?: true
  sent?: true
}

const STATES: Record<number, OrderState | undefined> = {
  [ORDER_STATE.CANCELLED]: {
    text: '已取消',
    heading: '订单已取消',
    icon: 'x-circle',
    operations: ['delete'],
    void: true,
  },
  [ORDER_STATE.UNPAID]: { text: '待付款', heading: '等待买家付款', icon: 'wallet', operations: ['cancel', 'pay'] },
  [ORDER_STATE.PAID]: {
    text: '待发货',
    heading: '已支付',
    note: '等待卖家发货',
    icon: 'package',
    operations: [],
    paid: true,
  },
  [ORDER_STATE.SENT]: {
    text: '待收货',
    heading: '已发货',
    note: '等待卖家收货',
    icon: 'truck',
    operations: ['receive'],
    paid: true,
    sent: true,
  },
  [ORDER_STATE.RECEIVED]: {
    text: '已完成',
    heading: '订单已完成',
    icon: 'seal-check',
    operations: [],
    paid: true,
    sent: true,
  },
  [ORDER_STATE.CLOSED]: { text: '已关闭', heading: '订单已关闭', icon: 'x-circle', operations: ['delete'], void: true },
}
const UNKNOWN: OrderState = { text: '', heading: '', icon: 'receipt', operations: [] }

/** The member has paid; the server still calls it unpaid. */
const PAYING: OrderState = {
  text: IN_DOUBT,
  heading: IN_DOUBT,
  note: '已经付款，请不要重复支付',
  icon: 'clock-fill',
  operations: [],
}

export const stateOf = ({ orderState = 0, orderNo }: { orderState?: number; orderNo?: string }) =>
  orderState === ORDER_STATE.UNPAID && isOrderConfirming(orderNo) ? PAYING : (STATES[orderState] ?? UNKNOWN)
