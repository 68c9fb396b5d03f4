import { ref } from 'vue'
import { requireData } from '@/apis/http'
import { ALL_ORDERS, ORDER_STATE, type ShopOrder } from '@/apis/records/shop'
import { getOrderList } from '@/apis/shop'
import { PAGE_SIZE } from '@/features/shop/lists'
import type { OrderOperation } from '@/features/shop/orderStates'
import { useOrderOperations } from '@/features/shop/useOrderOperations'
import { usePagedList } from '@/composables'
import { onPullDownRefresh, onShow, usePage, type Query } from '@/navigation'
import { onPaid } from '@/services/purchase'

export const TABS = [
  { label: '全部', value: ALL_ORDERS },
  { label: '待支付', value: ORDER_STATE.UNPAID },
  { label: '待发货', value: ORDER_STATE.PAID },
  { label: '待收货', value: ORDER_STATE.SHIPPED },
  { label: '已完成', value: ORDER_STATE.RECEIVED },
]

/** A link can open the list with the orders of one platform only. Returns its number, or nothing for all platforms. */
export function parsePlatform(query: Query): number | undefined {
  const platform = Number(query.orderPlatform || query.order_platform)
  return Number.isFinite(platform) && platform > 0 ? platform : undefined
}

const NEW_STATE = { cancel: ORDER_STATE.CANCELED, receive: ORDER_STATE.RECEIVED }

/** The user's orders in the chosen tab. They are loaded again whenever the page is shown. */
export function useOrders() {
  const orderPlatform = parsePlatform(usePage().query)
  const tab = ref(ALL_ORDERS)

  const list = usePagedList<ShopOrder, number>({
    immediate: false,
    size: PAGE_SIZE,
    key: ({ orderId }) => orderId,
    filter: () => tab.value,
    async load({ page, size, filter }) {
      const { orderList, total } = requireData(
        await getOrderList({ currentPage: page, pageSize: size, orderState: filter, orderPlatform }),
      )
      return { rows: orderList, total }
    },
  })
  onShow(() => list.reload())
  onPullDownRefresh(() => list.reload())
  onPaid(() => list.reload())

  const { purchase, runOperation } = useOrderOperations({
    async onChanged(change, { orderId }) {
      if (change !== 'delete' && tab.value === ALL_ORDERS) {
        return list.updateRow(orderId, { orderState: NEW_STATE[change] })
      }
      // The order is gone, or no longer belongs to this tab.
      list.removeRow(orderId)
      if (!list.rows.value.length) await list.reload()
    },
    onOutdated: () => list.reload(),
  })

  return {
    tab,
    list,
    purchase,
    operate: (operation: OrderOperation, order: ShopOrder) =>
      runOperation(operation, { ...order, cash: order.totalPrice, name: order.goodsListBeanList?.[0]?.goodsName }),
  }
}
