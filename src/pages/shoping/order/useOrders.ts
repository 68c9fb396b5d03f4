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

/** The new state of an order, for each change after which the order still exists. */
const STATE_AFTER_CHANGE = { cancel: ORDER_STATE.CANCELED, confirmReceipt: ORDER_STATE.RECEIVED }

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

  const orderOperations = useOrderOperations({
    async onChanged(change, { orderId }) {
      // A deleted order leaves every tab. After any other change, the order has a new state, and only stays in the tab
      // with all orders.
      const leavesTab = change === 'delete' || selectedTab.value !== ALL_ORDERS
      if (leavesTab) return removeRow(orderId)
      list.updateRow(orderId, { orderState: STATE_AFTER_CHANGE[change] })
    },
    onOutdated: () => list.reload(),
  })

  function runOperation(operation: OrderOperation, order: ShopOrder) {
    // In the list, the server calls the cash part of the price `totalPrice`.
    const { totalPrice: cash, goodsListBeanList: goodsList } = order
    return orderOperations.runOperation(operation, { ...order, cash, productName: goodsList?.[0]?.goodsName })
  }

  return { selectedTab, list, purchase: orderOperations.purchase, runOperation }
}
