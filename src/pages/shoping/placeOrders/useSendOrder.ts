import type { Ref } from 'vue'
import { isRejection, mayHaveSucceeded, RequestError, type Fields } from '@/apis/http'
import { CHECKOUT_SOURCE, LIVE_ROOM_PLATFORM, type PlacedOrder } from '@/apis/records/shop'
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
  /** The purchase for which a live room has sent the user to the shop. Missing for all other orders. */
  liveTrade: Readonly<Ref<LiveTrade | undefined>>
  /** Called when the server has rejected the order, because something has changed since the page was loaded. */
  onRejected(): unknown
}

/**
 * Returns a function that sends an order to the server. If the same goods may have been ordered before, the user is
 * asked first. The function resolves with `userDeclined` if the user then decides against the order, and otherwise with
 * the server's response, which is `undefined` if it contains no data.
 */
export function useSendOrder({ liveTrade, onRejected }: SendOrderOptions) {
  const { loadExistingOrders, confirmOrder, trackOrder } = useDuplicateCheck()
  let isPlaced = false
  // If the response to the order gets lost, a comparison with the existing orders shows whether the server has created
  // it. Once the order is placed, the page sends no other, so this is no longer needed.
  onShow(() => {
    if (!isPlaced) return loadExistingOrders()
  })

  async function sendOrder(order: OrderPreview): Promise<PlacedOrder | 'userDeclined' | undefined> {
    const isConfirmed = await confirmOrder(order)
    if (!isConfirmed) return 'userDeclined'

    // Until one of these two functions is called, the outcome of the order counts as unknown, and another attempt first
    // looks for the order on the server.
    const { markPlaced, markNotPlaced } = trackOrder(order)
    try {
      const response = await generateGoodsOrder(toOrderFields(order, liveTrade.value))
      if (response?.canDelivery === false) {
        markNotPlaced() // The shop doesn't deliver to this address, so the server has created no order.
      } else if (response?.orderNO) {
        isPlaced = true
        markPlaced(String(response.orderNO))
      }
      return response
    } catch (error) {
      // Either the request never reached the server, or the server has refused it, for example for a missing login.
      const isCertainlyNotPlaced = error instanceof RequestError && !mayHaveSucceeded(error)
      if (isCertainlyNotPlaced) markNotPlaced()
      // If the server has refused the order itself, for example because of its freight, the page shows outdated data.
      if (isRejection(error)) void onRejected()
      throw error
    }
  }
  return sendOrder
}

/** Returns six random digits, which the server expects with each order. */
const createRandomDigits = () => String(Math.floor(Math.random() * 1_000_000)).padStart(6, '0')

function toOrderFields(order: OrderPreview, liveTrade: LiveTrade | undefined): Fields {
  const { checkout, goods, beans, freight, address } = order
  const isFromCart = checkout.type === CHECKOUT_SOURCE.CART
  const fields = {
    goodsNum: goods.map(({ buyNum }) => buyNum).join(','),
    // From the cart, the server expects the ids of the cart's rows. In this case, `skuIds` contains these ids.
    ids: isFromCart ? checkout.skuIds : goods.map(({ skuId }) => skuId).join(','),
    integral: Number(beans), // How many beans the user pays with.
    promoteId: getPromoteIdForOrder(),
    randomNum: createRandomDigits(),
    type: isAndroid() ? SYSTEM.ANDROID : SYSTEM.OTHER,
    orderType: checkout.type,
    freight,
    addressId: address?.id,
  }
  if (!liveTrade) return fields
  return { ...fields, orderPlatform: LIVE_ROOM_PLATFORM, ...getLiveOrderFields(liveTrade) }
}
