import type { Ref } from 'vue'
import { isRejection, mayHaveSucceeded, RequestError, type Fields } from '@/apis/http'
import { CHECKOUT_SOURCE, LIVE_ROOM_PLATFORM } from '@/apis/records/shop'
import { generateGoodsOrder } from '@/apis/shop'
import { onShow } from '@/navigation'
import { isAndroid } from '@/platform/system'
import type { LiveTrade } from '@/services/live/contexts'
import { getLiveOrderFields } from '@/services/live/order'
import { getPromoteIdForOrder } from '@/services/promotion'
import type { ConfirmedOrder } from './confirmOrder'
import { useDuplicateCheck } from './useDuplicateCheck'

/** The server's codes for the phone's system. */
const SYSTEM = { ANDROID: 1, OTHER: 2 }

interface OrderRequestOptions {
  /** The live room from which the user came. */
  liveRoom: Readonly<Ref<LiveTrade | undefined>>
  /** The server has rejected the order, because something has changed since the page was loaded. */
  onRejected(): unknown
}

/** Sends an order to the server. Call `confirmNoDuplicate` first: it makes sure that the goods aren't ordered twice. */
export function useOrderRequest({ liveRoom, onRejected }: OrderRequestOptions) {
  const { loadOrdersBefore, confirmNoDuplicate, trackOrder } = useDuplicateCheck()
  let isPlaced = false
  onShow(() => {
    if (!isPlaced) return loadOrdersBefore()
  })

  async function sendOrder(order: ConfirmedOrder) {
    const { onPlaced, onNotPlaced } = trackOrder(order)
    try {
      const response = await generateGoodsOrder(toOrderFields(order, liveRoom.value))
      if (response?.canDelivery === false) {
        onNotPlaced()
      } else if (response?.orderNO) {
        isPlaced = true
        onPlaced(String(response.orderNO))
      }
      return response
    } catch (error) {
      const isCertainlyNotPlaced = error instanceof RequestError && !mayHaveSucceeded(error)
      if (isCertainlyNotPlaced) onNotPlaced()
      if (isRejection(error)) void onRejected()
      throw error
    }
  }

  return { confirmNoDuplicate, sendOrder }
}

/** Returns six random digits, which the server expects with each order. */
const createRandomDigits = () => Math.random().toFixed(12).slice(-6)

function toOrderFields(order: ConfirmedOrder, liveRoom: LiveTrade | undefined): Fields {
  const { infos, goods, beans, freight, address } = order
  const isFromCart = infos.type === CHECKOUT_SOURCE.CART
  return {
    goodsNum: goods.map(({ buyNum }) => buyNum).join(),
    ids: isFromCart ? infos.skuIds : goods.map(({ skuId }) => skuId).join(),
    integral: Number(beans),
    promoteId: getPromoteIdForOrder(),
    randomNum: createRandomDigits(),
    type: isAndroid() ? SYSTEM.ANDROID : SYSTEM.OTHER,
    orderType: infos.type,
    freight,
    addressId: address?.id,
    ...(liveRoom && { orderPlatform: LIVE_ROOM_PLATFORM, ...getLiveOrderFields(liveRoom) }),
  }
}
