import { ORDER_STATE } from '@/apis/records/shop'
import { useHasUserLeft, useLoadingOverlay, useRequest } from '@/composables'
import type { OrderOperation } from '@/features/shop/orderStates'
import { ORDERS_PAGE } from '@/features/shop/routes'
import { useOrderOperations } from '@/features/shop/useOrderOperations'
import { replace, usePage } from '@/navigation'
import { goBackOrHome } from '@/services/leavePage'
import { onPaid } from '@/services/purchase'
import { loadOrder } from './loadOrder'
import { useTimeToPay } from './useTimeToPay'

/** The order whose id is in the page's query, and what its buttons do. */
export function useOrderPage() {
  const page = usePage()
  const hasUserLeft = useHasUserLeft()
  const showLoadingOverlay = useLoadingOverlay()
  const orderRequest = useRequest(() => loadOrder(page.query.orderId))
  onPaid(orderRequest.reload)

  function reloadWithOverlay() {
    const hideLoadingOverlay = showLoadingOverlay()
    return orderRequest.reload().finally(hideLoadingOverlay)
  }

  const countdownText = useTimeToPay(orderRequest, reloadWithOverlay)

  const orderOperations = useOrderOperations({
    onChanged(change) {
      if (change === 'cancel') {
        showAsCanceled()
        return reloadWithOverlay()
      }
      if (hasUserLeft()) return undefined
      if (change === 'delete') return goBackOrHome()
      return replace(ORDERS_PAGE) // The user has received the goods, so there is nothing left to do on this page.
    },
    onOutdated: orderRequest.reload,
  })

  /**
   * Returns the order. Only call this after a tap on one of the buttons, because they appear once the order has loaded.
   */
  const getLoadedOrder = () => orderRequest.data.value!

  /**
   * Shows the order as canceled. The order is then loaded again, but even if that fails, the page must not ask for
   * money.
   */
  function showAsCanceled() {
    const order = getLoadedOrder()
    const info = { ...order.info, orderState: ORDER_STATE.CANCELED }
    orderRequest.data.value = { ...order, info, expiresAt: undefined }
  }

  function runOperation(operation: OrderOperation) {
    const { info, expiresAt, goodsInfoList } = getLoadedOrder()
    const { orderId, orderNo, orderState, amountPrice: cash } = info
    const productName = goodsInfoList?.[0]?.goodsName
    return orderOperations.runOperation(operation, { orderId, orderNo, orderState, expiresAt, cash, productName })
  }

  return { orderRequest, countdownText, purchase: orderOperations.purchase, runOperation }
}
