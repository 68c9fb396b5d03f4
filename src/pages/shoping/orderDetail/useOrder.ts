import { computed } from 'vue'
import { RequestError, requireData } from '@/apis/http'
import { ORDER_STATE } from '@/apis/records/shop'
import { getOrderDetail } from '@/apis/shop'
import type { OrderOperation } from '@/features/shop/orderStates'
import { ORDERS_PAGE } from '@/features/shop/routes'
import { useOrderOperations } from '@/features/shop/useOrderOperations'
import { secondsFromNow, useCountdown, useLoadingOverlay, useRequest, usePageInterval } from '@/composables'
import { replace, topPage, usePage } from '@/navigation'
import { onPaid } from '@/services/purchase'
import { goBackOrHome } from '@/services/leavePage'
import { add0 } from '@/utils/dates'

const REFRESH_MS = 5000

/** One order, the time that is left to pay for it, and what its buttons do. */
export function useOrder() {
  const page = usePage()
  const showLoadingOverlay = useLoadingOverlay()
  const orderRequest = useRequest(() => loadOrder(page.query.orderId))
  const refresh = () => orderRequest.reload().finally(showLoadingOverlay())
  onPaid(orderRequest.reload)

  const countdown = useCountdown(
    () => orderRequest.data.value?.expiresAt,
    () => {
      // If no time was left when the order was loaded, the interval below refreshes it.
      if (orderRequest.data.value?.seconds) void refresh()
    },
  )
  // When the time is up, the server may take a while to close the order.
  usePageInterval()(REFRESH_MS, () => {
    if (countdown.isOver.value && page.view.isVisible && !orderRequest.isFetching.value) void orderRequest.reload()
  })
  const countdownText = computed(() => {
    if (!orderRequest.data.value?.expiresAt) return ''
    const secondsLeft = countdown.secondsLeft.value
    return `${add0(Math.floor(secondsLeft / 60))}分${add0(secondsLeft % 60)}秒后自动关闭`
  })

  /** Shows the order as canceled before it is loaded again. If that fails, the page must not ask for money any more. */
  function showAsCanceled() {
    const order = orderRequest.data.value!
    orderRequest.data.value = {
      ...order,
      info: { ...order.info, orderState: ORDER_STATE.CANCELED },
      expiresAt: undefined,
    }
    return refresh()
  }

  const { purchase, runOperation } = useOrderOperations({
    onChanged(change) {
      if (change === 'cancel') return showAsCanceled()
      if (topPage.value !== page) return undefined
      return change === 'delete' ? goBackOrHome() : replace(ORDERS_PAGE)
    },
    onOutdated: orderRequest.reload,
  })

  return {
    orderRequest,
    purchase,
    countdown: countdownText,
    operate(operation: OrderOperation) {
      const { info, expiresAt, goodsInfoList } = orderRequest.data.value!
      return runOperation(operation, {
        ...info,
        expiresAt,
        cash: info.amountPrice,
        name: goodsInfoList?.[0]?.goodsName,
      })
    },
  }
}

/** `expiresAt` is when an unpaid order closes, in ms, and `seconds` how long that was away when the order was loaded. */
async function loadOrder(orderId: string | undefined) {
  if (!orderId) throw new RequestError('订单不存在')
  const { orderInfo, expireTime, ...rest } = requireData(await getOrderDetail({ orderId }))
  const info = requireData(orderInfo)
  const isUnpaid = info.orderState === ORDER_STATE.UNPAID
  const seconds = expireTime && isUnpaid ? parseTimeLeft(expireTime) : undefined
  return { ...rest, info, seconds, expiresAt: seconds === undefined ? undefined : secondsFromNow(seconds) }
}

/** The server sends the time that is left as minutes, "&" and seconds. */
function parseTimeLeft(expireTime: string): number {
  const [minutes, seconds = 0] = expireTime.split('&').map((part) => Number(part) || 0)
  return Math.max(0, minutes * 60 + seconds)
}
