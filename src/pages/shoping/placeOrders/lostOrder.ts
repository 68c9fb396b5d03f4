import { required } from '@/apis/http'
import { ALL_ORDERS, type ShopOrder } from '@/apis/records/shop'
import { getOrderList } from '@/apis/shop'
import { PAGE_SIZE } from '@/features/shop/lists'
import { stateOf } from '@/features/shop/orderStates'
import { ORDER } from '@/features/shop/places'
import { push } from '@/navigation'
import { dialog } from '@/platform/feedback'
import { isOrderInDoubt } from '@/services/purchase'
import { keptList } from '@/services/purchase/payments'
import { userId } from '@/store/session'
import { centsOf } from '@/utils/prices'
import type { Confirmed } from './confirm'

/**
 * A request whose answer was lost may have made its order all the same, and taken the beans for it. An order whose
 * payment is in doubt may be paid.
 */

type Bill = Pick<Confirmed, 'goods' | 'beans' | 'cash'>

interface Ordered {
  bill: Bill
  /** Missing while the server has said neither yes nor no. */
  orderNo?: string
  owner?: number
  since: number
}
/** What was ordered. Going back and buying anew doesn't end it. */
const ordered = keptList<Ordered>('goodsOrders')

/** Answers how to end the wait: with the number of the order, unless none was made. */
export function awaitAnswer({ goods, beans, cash }: Confirmed): (orderNo?: string) => void {
  const order = { bill: { goods, beans, cash }, owner: userId(), since: Date.now() }
  ordered.put(order)
  return (orderNo) => (orderNo ? ordered.put({ ...order, orderNo }) : ordered.remove(order))
}
const isOpen = ({ orderNo }: Ordered) => !orderNo || isOrderInDoubt(orderNo)

const shareGoods = (one: Bill, other: Bill) =>
  one.goods.some(({ skuId }) => other.goods.some((goods) => goods.skuId === skuId))

function isLike(order: ShopOrder, { goods, beans, cash }: Bill) {
  const lines = order.goodsListBeanList ?? []
  return (
    centsOf(order.integral) === centsOf(beans) &&
    centsOf(order.totalPrice) === centsOf(cash) &&
    goods.every(({ goodsName, buyNum }) => lines.some((one) => one.goodsName === goodsName && one.number === buyNum))
  )
}

const mayBe = (order: ShopOrder, { orderNo, bill }: Ordered) =>
  !stateOf(order).void && (orderNo ? order.orderNo === orderNo : isLike(order, bill))

/**
 * Answers whether to order these goods, and fails while the member's orders can't be read. Nothing ties an order to
 * a request without an answer, so one that looks the same may be an older one: only the member can tell.
 */
export async function mayOrder(bill: Confirmed): Promise<boolean> {
  const open = ordered.mine().filter((one) => isOpen(one) && shareGoods(one.bill, bill))
  if (!open.length) return true
  const { orderList } = required(await getOrderList({ currentPage: 1, pageSize: PAGE_SIZE, orderState: ALL_ORDERS }))
  const found = orderList?.find((order) => open.some((one) => mayBe(order, one)))
  if (found && !(await wantsAnother())) {
    void push(ORDER, { orderId: found.orderId })
    return false
  }
  open.forEach(ordered.remove)
  return true
}

async function wantsAnother(): Promise<boolean> {
  const { confirmed } = await dialog({
    title: '温馨提示',
    text: '刚才的订单可能已经生成，请先查看，以免重复下单',
    showCancel: true,
    prefersCancel: true,
    cancelText: '查看订单',
    confirmText: '仍要下单',
    confirmColor: 'var(--text-faint)',
  })
  return confirmed
}
