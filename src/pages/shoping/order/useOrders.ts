import { ref } from 'vue'
import { requireData } from '@/apis/http'
import { ALL_ORDERS, ORDER_STATE, type ShopOrder } from '@/apis/records/shop'
import { getOrderList } from '@/apis/shop'
import { usePagedList } from '@/composables'
import { PAGE_SIZE } from '@/features/shop/lists'
import type { OrderOperation } from '@/features/shop/orderStates'
import { useOrderOperations } from '@/features/shop/useOrderOperations'
import { onPullDownRefresh, onShow, usePage, type Query } from '@/navigation'
import { onPaid } from '@/services/purchase'

/** The value of a tab is the `orderState` of its orders, or `ALL_ORDERS`. */
export const TABS = [
  { label: '全部', value: ALL_ORDERS },
  { label: '待支付', value: ORDER_STATE.UNPAID },
  { label: '待发货', value: ORDER_STATE.PAID },
  { label: '待收货', value: ORDER_STATE.SHIPPED },
  { label: '已完成', value: ORDER_STATE.RECEIVED },
]

/** The state of an order that stays in the list after the user has changed it. */
const STATE_AFTER = { cancel: ORDER_STATE.CANCELED, confirmReceipt: ORDER_STATE.RECEIVED }

/**
 * A live room opens the list with the orders of its own platform only. Returns the id of that platform, or
 * `undefined` for the orders of all platforms.
 */
export function parsePlatform(query: Query): number | undefined {
  // The live web app uses both names.
  const platformId = Number(query.orderPlatform || query.order_platform)
  const isValid = Number.isFinite(platformId) && platformId > 0
  return isValid ? platformId : undefined
}

/** The user's orders in the selected tab. They are loaded again whenever the page is shown. */
export function useOrders() {
  const orderPlatform = parsePlatform(usePage().query)
  const selectedTab = ref(ALL_ORDERS)

  const list = usePagedList<ShopOrder, number>({
    immediate: false, // `onShow` loads the first page.
    size: PAGE_SIZE,
    getKey: ({ orderId }) => orderId,
    getFilter: () => selectedTab.value,
    async load({ page, size, filter: orderState }) {
      const fields = { currentPage: page, pageSize: size, orderState, orderPlatform }
      const { orderList, total } = requireData(await getOrderList(fields))
      return { rows: orderList, total }
    },
  })
  onShow(() => list.reload())
  onPullDownRefresh(() => list.reload())
  onPaid(() => list.reload())

  /** Removes an order from the list on screen. */
  async function removeRow(orderId: number) {
    list.removeRow(orderId)
    if (!list.rows.value.length) await list.reload() // There may be more orders on the server.
  }

  const { purchase, runOperation: runOrderOperation } = useOrderOperations({
    async onChanged(change, { orderId }) {
      // Each change gives the order another state. So the order leaves every tab but the one with all orders.
      const leavesTab = change === 'delete' || selectedTab.value !== ALL_ORDERS
      if (leavesTab) return removeRow(orderId)
      list.updateRow(orderId, { orderState: STATE_AFTER[change] })
    },
    onOutdated: () => list.reload(),
  })

  /** The server's list has other names for the price and for the goods than `useOrderOperations`. */
  function runOperation(operation: OrderOperation, order: ShopOrder) {
    const productName = order.goodsListBeanList?.[0]?.goodsName
    return runOrderOperation(operation, { ...order, cash: order.totalPrice, productName })
  }

  return { selectedTab, list, purchase, runOperation }
}
