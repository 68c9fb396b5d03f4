import { ref } from 'vue'
import { required } from '@/apis/http'
import { ALL_ORDERS, ORDER_STATE, type ShopOrder } from '@/apis/records/shop'
import { getOrderList } from '@/apis/shop'
import { PAGE_SIZE } from '@/features/shop/lists'
import type { Operation } from '@/features/shop/orderStates'
import { useOrderOperations } from '@/features/shop/useOrderOperations'
import { usePaged } from '@/habits'
import { onPullDownRefresh, onShow, usePage, type Query } from '@/navigation'
import { onPaid } from '@/services/purchase'

export const TABS = [
  { label: '全部', value: ALL_ORDERS },
  { label: '待支付', value: ORDER_STATE.UNPAID },
  { label: '待发货', value: ORDER_STATE.PAID },
  { label: '待收货', value: ORDER_STATE.SENT },
  { label: '已完成', value: ORDER_STATE.RECEIVED },
]

/** The platform whose orders a link asks for, if it names one. */
export function platformOf(query: Query): number | undefined {
  const platform = Number(query.orderPlatform || query.order_platform)
  return Number.isFinite(platform) && platform > 0 ? platform : undefined
}

const STATE_AFTER = { cancel: ORDER_STATE.CANCELLED, receive: ORDER_STATE.RECEIVED }

/** The member's orders under the chosen tab, fresh on every show. */
export function useOrders() {
  const orderPlatform = platformOf(usePage().query)
  const tab = ref(ALL_ORDERS)

  const list = usePaged<ShopOrder, number>({
    now: false,
    size: PAGE_SIZE,
    key: ({ orderId }) => orderId,
    filter: () => tab.value,
    async load({ page, size, filter }) {
      const { orderList, total } = required(
        await getOrderList({ currentPage: page, pageSize: size, orderState: filter, orderPlatform }),
      )
      return { rows: orderList, total }
    },
  })
  onShow(() => list.reload())
  onPullDownRefresh(() => list.reload())
  onPaid(() => list.reload())

  const { purchase, operate } = useOrderOperations({
    async changed(change, { orderId }) {
      if (change !== 'delete' && tab.value === ALL_ORDERS)
        return list.update(orderId, { orderState: STATE_AFTER[change] })
      list.remove(orderId)
      if (!list.rows.value.length) await list.reload()
    },
    outdated: () => list.reload(),
  })

  return {
    tab,
    list,
    purchase,
    operate: (what: Operation, order: ShopOrder) =>
      operate(what, { ...order, cash: order.totalPrice, name: order.goodsListBeanList?.[0]?.goodsName }),
  }
}
