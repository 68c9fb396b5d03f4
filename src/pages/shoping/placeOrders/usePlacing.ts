import { shallowRef, watch } from 'vue'
import { isRefusal, RequestError, type Fields } from '@/apis/http'
import { BOUGHT_FROM, LIVE_PLATFORM } from '@/apis/records/shop'
import { generateGoodsOrder, getOrderDetail } from '@/apis/shop'
import { readCheckout } from '@/features/shop/checkout'
import { cashOffer, productOf } from '@/features/shop/payment'
import { ORDER } from '@/features/shop/places'
import { noteRoom } from '@/features/shop/roomOrders'
import { useLater } from '@/habits'
import { onShow, replace } from '@/navigation'
import { dialog, toast } from '@/platform/feedback'
import { isAndroid } from '@/platform/system'
import { liveOrder, type LiveTrade } from '@/services/live/contexts'
import { bindLiveOrder, liveOrderFields } from '@/services/live/order'
import { promoteIdForOrder } from '@/services/promotion'
import { isAgreed, RESULT_PAGE, tellPrice, usePurchase, type Order } from '@/services/purchase'
import { queryParams } from '@/utils/query'
import type { Confirmed } from './confirm'
import { awaitAnswer, lookAtOrders, mayOrder } from './lostOrder'
import type { Confirmation } from './useConfirmation'

const SYSTEM = { ANDROID: 1, OTHER: 2 }
const NOT_SENT_THERE = '订单中包含当前地区不支持配送的商品，请重新下单'

const requestFor = ({ infos, goods, beans, freight, address }: Confirmed, room: LiveTrade | undefined): Fields => ({
  goodsNum: goods.map(({ buyNum }) => buyNum).join(),
  ids: infos.type === BOUGHT_FROM.CART ? infos.skuIds : goods.map(({ skuId }) => skuId).join(),
  integral: Number(beans),
  promoteId: promoteIdForOrder(),
  randomNum: Math.random().toFixed(12).slice(-6),
  type: isAndroid() ? SYSTEM.ANDROID : SYSTEM.OTHER,
  orderType: infos.type,
  freight,
  addressId: address?.id,
  ...(room && { orderPlatform: LIVE_PLATFORM, ...liveOrderFields(room) }),
})

/** Places the confirmed order, once, and has it paid as often as the member tries. */
export function usePlacing({ confirmed, fixed, outdated, confirmAgain }: Confirmation) {
  const room = shallowRef<LiveTrade>()
  const later = useLater()
  let placed: Order | undefined

  onShow(() => placed || lookAtOrders())
  onShow(() => {
    const infos = readCheckout()
    if (!infos) return
    room.value = infos.liveTrade && liveOrder.set(infos.liveTradeContext ?? liveOrder.get() ?? {})
    if (!room.value) liveOrder.clear()
  })

  async function place(): Promise<Order | false | null> {
    const bill = confirmed.value!
    if (!(await mayOrder(bill))) return false
    const answered = awaitAnswer(bill)
    const reply = await generateGoodsOrder(requestFor(bill, room.value)).catch((error: unknown) => {
      if (error instanceof RequestError && !error.lost) answered()
      if (isRefusal(error)) void confirmAgain() // shows what has changed
      throw error
    })
    if (reply?.canDelivery === false) {
      answered()
      void dialog({ title: '温馨提示', text: NOT_SENT_THERE, confirmText: '知道了' }).then(() => confirmAgain())
      return false
    }
    if (!reply?.orderNO) return null
    const orderNo = String(reply.orderNO)
    answered(orderNo)

    const { orderId = '', payState } = reply
    const paidByBeans = { amount: 0, target: RESULT_PAGE + queryParams({ state: true, orderId }) }
    placed = { orderNo, orderId, amount: bill.cash, live: room.value !== undefined, ...(payState && paidByBeans) }
    fixed.value = bill
    if (room.value) {
      noteRoom(orderNo, room.value)
      // The room should know of the order before it is paid, but can't hold that up.
      await bindLiveOrder(room.value, { orderNo, orderId }).catch(() => undefined)
    }
    if (payState) return placed
    // The answer names no amount, and prices may have changed since the confirmation.
    const found = await getOrderDetail({ orderId }, { ignoreToast: true }).catch(() => undefined)
    const asked = found?.orderInfo?.amountPrice
    if (isAgreed(bill.cash, asked)) return (placed = { ...placed, amount: asked ?? bill.cash })
    await tellPrice(asked)
    later(0, () => replace(ORDER, { orderId }))
    return false
  }

  const product = () => productOf(placed?.orderNo, confirmed.value?.goods[0].goodsName)
  const purchase = usePurchase('goods', {
    product,
    target() {
      const { liveId, traceId, source, sourceType } = room.value ?? {}
      return RESULT_PAGE + queryParams({ liveId, traceId, source, sourceType })
    },
    async order() {
      const order = placed ?? (await place())
      return (
        order && {
          product: product(),
          ...order,
          request: { promoteId: promoteIdForOrder(), ...(room.value && liveOrderFields(room.value)) },
        }
      )
    },
  })
  // Nobody pays another amount than the sheet has shown.
  watch([() => confirmed.value?.cash, outdated], () => purchase.close())

  function pay() {
    const { isVirtual, address, cash } = confirmed.value!
    if (outdated.value) return
    if (isVirtual || address) return purchase.offer(cashOffer(cash))
    toast('请选择收货地址!')
  }

  return { purchase, pay, room }
}
