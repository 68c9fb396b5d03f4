import { ORDER_STATE } from '@/apis/records/shop'
import { useLoadingOverlay, useRequest } from '@/composables'
import type { OrderOperation } from '@/features/shop/orderStates'
import { ORDERS_PAGE } from '@/features/shop/routes'
import { useOrderOperations } from '@/features/shop/useOrderOperations'
import { replace, topPage, usePage } from '@/navigation'
import { goBackOrHome } from '@/services/leavePage'
import { onPaid } from '@/services/purchase'
import { loadOrder } from './loadOrder'
import { useTimeToPay } from './useTimeToPay'

/** The order whose id is in the page's query, and what its buttons do. */
export function useOrderPage() {
  const page = usePage()
  const showLoadingOverlay = useLoadingOverlay()
  const orderRequest = useRequest(() => loadOrder(page.query.orderId))
  const reloadWithOverlay = () => orderRequest.reload().finally(showLoadingOverlay())
  onPaid(orderRequest.reload)

  const { purchase, runOperation } = useOrderOperations({
    onChanged(change) {
      if (change === 'cancel') {
        showAsCanceled()
        return reloadWithOverlay()
      }
      if (topPage.value !== page) return undefined
      return change === 'delete' ? goBackOrHome() : replace(ORDERS_PAGE)
    },
    onOutdated: orderRequest.reload,
  })

  /** The order is loaded again after a cancellation. Even if that fails, the page must not ask for money any more. */
  function showAsCanceled() {
    const order = orderRequest.data.value!
    const info = { ...order.info, orderState: ORDER_STATE.CANCELED }
    orderRequest.data.value = { ...order, info, expiresAt: undefined }
  }

  return {
    orderRequest,
    timeToPay: useTimeToPay(orderRequest, reloadWithOverlay),
    purchase,
    runOperation(operation: OrderOperation) {
      const { info, expiresAt, goodsInfoList } = orderRequest.data.value!
      const name = goodsInfoList?.[0]?.goodsName
      return runOperation(operation, { ...info, expiresAt, cash: info.amountPrice, name })
    },
  }
}
