import type { Ref } from 'vue'
import { isRejection, mayHaveSucceeded, RequestError, type Fields } from '@/apis/http'
import { CHECKOUT_SOURCE, LIVE_ROOM_PLATFORM } from '@/apis/records/shop'
import { generateGoodsOrder } from '@/apis/shop'
import { onShow } from '@/navigation'
import { isAndroid } from '@/platform/system'
import type { LiveTrade } from '@/services/live/contexts'
import { getLiveOrderFields } from '@/services/live/order'
import { getPromoteIdForOrder } from '@/services/promotion'
import type { OrderPreview } from './loadOrderPreview'
import { useDuplicateCheck } from './useDuplicateCheck'

/** The server's codes for the phone's system. */
const SYSTEM = { ANDROID: 1, OTHER: 2 }

interface SendOrderOptions {
  /** The live room from which the user came. */
  liveRoom: Readonly<Ref<LiveTrade | undefined>>
  /** The server has rejected the order, because something has changed since the page was loaded. */
  onRejected(): unknown
}

/**
 * Returns a function that sends an order to the server. If the same goods may have been ordered before, the user is
 * asked first. The function resolves with `userDeclined` if the user then decides against the order, and otherwise with
 * the server's response.
 */
export function useSendOrder({ liveRoom, onRejected }: SendOrderOptions) {
  const { loadOrdersBefore, confirmNoDuplicate, trackOrder } = useDuplicateCheck()
  let isPlaced = false
  onShow(() => {
    if (!isPlaced) return loadOrdersBefore() // Only needed to recognize a new order.
  })

  return async (order: OrderPreview) => {
    if (!(await confirmNoDuplicate(order))) return 'userDeclined'

    const { markPlaced, markNotPlaced } = trackOrder(order)
    try {
      const response = await generateGoodsOrder(toOrderFields(order, liveRoom.value))
      if (response?.canDelivery === false) {
        markNotPlaced()
      } else if (response?.orderNO) {
        isPlaced = true
        markPlaced(String(response.orderNO))
      }
      // After any other response, the order may exist. So the next attempt looks for it.
      return response
    } catch (error) {
      const isCertainlyNotPlaced = error instanceof RequestError && !mayHaveSucceeded(error)
      if (isCertainlyNotPlaced) markNotPlaced()
      if (isRejection(error)) void onRejected()
      throw error
    }
  }
}

/** Returns six random digits, which the server expects with each order. */
const createRandomDigits = () => Math.random().toFixed(12).slice(-6)

function toOrderFields(order: OrderPreview, liveRoom: LiveTrade | undefined): Fields {
  const { checkout, goods, beans, freight, address } = order
  const isFromCart = checkout.type === CHECKOUT_SOURCE.CART
  const fields = {
    goodsNum: goods.map(({ buyNum }) => buyNum).join(','),
    // For an order from the cart, `skuIds` contains the ids of the cart's rows, and the server expects these.
    ids: isFromCart ? checkout.skuIds : goods.map(({ skuId }) => skuId).join(','),
    integral: Number(beans),
    promoteId: getPromoteIdForOrder(),
    randomNum: createRandomDigits(),
    type: isAndroid() ? SYSTEM.ANDROID : SYSTEM.OTHER,
    orderType: checkout.type,
    freight,
    addressId: address?.id,
  }
  return liveRoom ? { ...fields, orderPlatform: LIVE_ROOM_PLATFORM, ...getLiveOrderFields(liveRoom) } : fields
}
