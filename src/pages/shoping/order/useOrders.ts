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

/** The value of a tab is the `orderState` of its orders. */
export const TABS = [
  { label: '全部', value: ALL_ORDERS },
  { label: '待支付', value: ORDER_STATE.UNPAID },
  { label: '待发货', value: ORDER_STATE.PAID },
  { label: '待收货', value: ORDER_STATE.SHIPPED },
  { label: '已完成', value: ORDER_STATE.RECEIVED },
]

/**
 * A live room opens the list with the orders of its own platform only. Returns the number of that platform, or
 * `undefined` for the orders of all platforms.
 */
export function parsePlatform(query: Query): number | undefined {
  const platform = Number(query.orderPlatform || query.order_platform)
  return Number.isFinite(platform) && platform > 0 ? platform : undefined
}

/** The user's orders in the selected tab. They are loaded again whenever the page is shown. */
export function useOrders() {
  const orderPlatform = parsePlatform(usePage().query)
  const tab = ref(ALL_ORDERS)

  const list = usePagedList<ShopOrder, number>({
    immediate: false,
    size: PAGE_SIZE,
    getKey: ({ orderId }) => orderId,
    getFilter: () => tab.value,
    async load({ page, size, filter }) {
      const fields = { currentPage: page, pageSize: size, orderState: filter, orderPlatform }
      const { orderList, total } = requireData(await getOrderList(fields))
      return { rows: orderList, total }
    },
  })
  onShow(() => list.reload())
  onPullDownRefresh(() => list.reload())
  onPaid(() => list.reload())

  async function removeOrder(orderId: number) {
    list.removeRow(orderId)
    if (!list.rows.value.length) await list.reload()
  }

  const { purchase, runOperation } = useOrderOperations({
    async onChanged(change, { orderId }) {
      const belongsToTab = tab.value === ALL_ORDERS && change !== 'delete'
      if (!belongsToTab) return removeOrder(orderId)
      const orderState = change === 'cancel' ? ORDER_STATE.CANCELED : ORDER_STATE.RECEIVED
      list.updateRow(orderId, { orderState })
    },
    onOutdated: () => list.reload(),
  })

  return {
    tab,
    list,
    purchase,
    runOperation: (operation: OrderOperation, order: ShopOrder) =>
      runOperation(operation, { ...order, cash: order.totalPrice, name: order.goodsListBeanList?.[0]?.goodsName }),
  }
}
