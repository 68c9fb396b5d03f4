import { RequestError, requireData } from '@/apis/http'
import { ORDER_STATE } from '@/apis/records/shop'
import { getOrderDetail } from '@/apis/shop'
import { secondsFromNow } from '@/composables'

export type LoadedOrder = Awaited<ReturnType<typeof loadOrder>>

/** Loads an order, and works out when it closes. */
export async function loadOrder(orderId: string | undefined) {
  if (!orderId) throw new RequestError('订单不存在')
  const { orderInfo, expireTime, addressInfo, goodsInfoList } = requireData(await getOrderDetail({ orderId }))
  const info = requireData(orderInfo)
  const isUnpaid = info.orderState === ORDER_STATE.UNPAID
  const secondsToPay = isUnpaid && expireTime ? parseTimeToPay(expireTime) : undefined
  return {
    info,
    addressInfo,
    goodsInfoList,
    /** The time that was left when the order was loaded. Only for unpaid orders, like `expiresAt`. */
    secondsToPay,
    /** When the order closes, in ms. */
    expiresAt: secondsToPay === undefined ? undefined : secondsFromNow(secondsToPay),
  }
}

/** The server sends minutes, "&" and seconds, such as `14&59`. */
function parseTimeToPay(expireTime: string): number {
  const [minutes, seconds = 0] = expireTime.split('&').map((part) => Number(part) || 0)
  return Math.max(0, minutes * 60 + seconds)
}
