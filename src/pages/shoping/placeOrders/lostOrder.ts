import { required, type RequestOptions } from '@/apis/http'
import { ALL_ORDERS, type ShopOrder } from '@/apis/records/shop'
import { getOrderList } from '@/apis/shop'
import { PAGE_SIZE } from '@/features/shop/lists'
import { stateOf } from '@/features/shop/orderStates'
import { ORDER, ORDERS } from '@/features/shop/places'
import { push } from '@/navigation'
import { dialog } from '@/platform/feedback'
import { isOrderInDoubt } from '@/services/purchase'
import { keptList } from '@/services/purchase/payments'
import { isLoggedIn, userId } from '@/store/session'
import type { Confirmed } from './confirm'

/**
 * A request whose answer was lost may have made its order all the same, and taken the beans for it. An order whose
 * payment is in doubt may be paid.
 */

/** The member's orders: how many there are, and the first page of them, in whatever order the server has them. */
async function readOrders(options?: RequestOptions) {
  const page = { currentPage: 1, pageSize: PAGE_SIZE, orderState: ALL_ORDERS }
  const { total, orderList } = required(await getOrderList(page, options))
  return { total, rows: orderList ?? [] }
}
type Orders = Awaited<ReturnType<typeof readOrders>>
/** As they stood before the next one is placed; nothing where that isn't known. */
let before: Orders | undefined
/** For the page on which goods are ordered, whenever it shows. */
export async function lookAtOrders() {
  before = undefined
  before = isLoggedIn() ? await readOrders({ ignoreToast: true }).catch(() => undefined) : undefined
}

interface Ordered {
  skuIds: number[]
  /** How many orders the member had before, and those that were on the first page. */
  total?: number
  known?: string[]
  /** Missing while the server has said neither yes nor no. */
  orderNo?: string
  owner?: number
  since: number
}
/** What was ordered. Going back and buying anew doesn't end it. */
const ordered = keptList<Ordered>('placedGoods')

const skuIdsOf = ({ goods }: Confirmed) => goods.map(({ skuId }) => skuId)

/** Answers how to end the wait: with the number of the order, unless none was made. */
export function awaitAnswer(bill: Confirmed): (orderNo?: string) => void {
  const order: Ordered = {
    skuIds: skuIdsOf(bill),
    total: before?.total,
    known: before?.rows.map(({ orderNo }) => String(orderNo)),
    owner: userId(),
    since: Date.now(),
  }
  ordered.put(order)
  return (orderNo) => (orderNo ? ordered.put({ ...order, orderNo }) : ordered.remove(order))
}
const isOpen = ({ orderNo }: Ordered) => !orderNo || isOrderInDoubt(orderNo)

/** Orders that were answered since are new as well, and can't be it. */
const answeredSince = ({ since }: Ordered) =>
  ordered.mine().flatMap((other) => (other.since > since && other.orderNo) || [])

/** What the order may be among those in sight. Nothing but its being new ties an order to a request without an answer. */
function rowsOf(one: Ordered, { rows }: Orders) {
  const known = one.known?.map(String).concat(answeredSince(one))
  return rows.filter(({ orderNo }) =>
    one.orderNo ? String(orderNo) === one.orderNo : known && !known.includes(String(orderNo)),
  )
}
const isAlive = (row: ShopOrder) => !stateOf(row).void

/** One that isn't in sight may be there all the same, unless the member has no more orders than before. */
function mayBeThere(one: Ordered, now: Orders): boolean {
  const rows = rowsOf(one, now)
  if (rows.length) return rows.some(isAlive)
  if (one.orderNo || one.total === undefined || now.total === undefined) return true
  return now.total > one.total + answeredSince(one).length
}

/** Answers whether to order these goods, and fails while the member's orders can't be read. */
export async function mayOrder(bill: Confirmed): Promise<boolean> {
  const skuIds = skuIdsOf(bill)
  const open = ordered.mine().filter((one) => isOpen(one) && one.skuIds.some((id) => skuIds.includes(id)))
  if (!open.length) return true
  const now = await readOrders()
  const found = open.find((one) => mayBeThere(one, now))
  if (found && !(await wantsAnother())) {
    const row = rowsOf(found, now).find(isAlive)
    void (row ? push(ORDER, { orderId: row.orderId }) : push(ORDERS))
    return false
  }
  before = now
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
