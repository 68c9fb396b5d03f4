import { computed } from 'vue'
import { RequestError, required } from '@/apis/http'
import { ORDER_STATE } from '@/apis/records/shop'
import { getOrderDetail } from '@/apis/shop'
import type { Operation } from '@/features/shop/orderStates'
import { ORDERS } from '@/features/shop/places'
import { useOrderOperations } from '@/features/shop/useOrderOperations'
import { inSeconds, useCountdown, useCover, useRecord, useTicker } from '@/habits'
import { replace, topPage, usePage } from '@/navigation'
import { onPaid } from '@/services/purchase'
import { goOn } from '@/services/wayOut'
import { add0 } from '@/utils/dates'

const ASK_AGAIN_MS = 5000

function secondsIn(expireTime: string): number {
  const [minutes, seconds] = expireTime.split('&').map((part) => Number(part) || 0)
  return Math.max(0, minutes * 60 + (seconds ?? 0))
}

async function loadOrder(orderId: string | undefined) {
  if (!orderId) throw new RequestError('订单不存在')
  const { orderInfo, expireTime, ...rest } = required(await getOrderDetail({ orderId }))
  const info = required(orderInfo)
  const seconds = expireTime && info.orderState === ORDER_STATE.UNPAID ? secondsIn(expireTime) : undefined
  return { ...rest, info, seconds, closes: seconds === undefined ? undefined : inSeconds(seconds) }
}

/** One order, the time that is left to pay it, and what its buttons do. */
export function useOrder() {
  const page = usePage()
  const cover = useCover()
  const record = useRecord(() => loadOrder(page.query.orderId))
  const refresh = () => record.reload().finally(cover())
  onPaid(record.reload)

  const clock = useCountdown(
    () => record.data.value?.closes,
    () => record.data.value?.seconds && refresh(),
  )
  // The server may take a while to close an order whose time is up.
  useTicker()(ASK_AGAIN_MS, () => {
    if (clock.over.value && page.view.shown && !record.busy.value) void record.reload()
  })

  /** At once: should the refresh be lost, the page must not go on asking for the money. */
  function showCancelled() {
    const order = record.data.value!
    record.data.value = { ...order, info: { ...order.info, orderState: ORDER_STATE.CANCELLED }, closes: undefined }
    return refresh()
  }

  const { purchase, operate } = useOrderOperations({
    changed(change) {
      if (change === 'cancel') return showCancelled()
      if (topPage.value === page) return change === 'delete' ? goOn() : replace(ORDERS)
    },
    outdated: record.reload,
  })

  return {
    record,
    purchase,
    countdown: computed(() => {
      const left = clock.left.value
      return record.data.value?.closes ? `${add0(Math.floor(left / 60))}分${add0(left % 60)}秒后自动关闭` : ''
    }),
    operate(what: Operation) {
      const { info, closes, goodsInfoList } = record.data.value!
      return operate(what, { ...info, closes, cash: info.amountPrice, name: goodsInfoList?.[0]?.goodsName })
    },
  }
}
