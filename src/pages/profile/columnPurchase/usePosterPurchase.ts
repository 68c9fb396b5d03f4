import { computed, watch } from 'vue'
import { required } from '@/apis/http'
import { columnProfile, generateOrderNO } from '@/apis/study'
import { useAction, useRecord } from '@/habits'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { METHOD } from '@/services/payCodes'
import { isConfirming, noteOwned, usePurchase } from '@/services/purchase'
import { passPhone } from '@/store/gate'
import { wait } from '@/utils/wait'
import { NOT_ON_SALE, orderFor, posterOf, REFUSALS, wareOf } from './poster'

const RECORD = 'newColumnPayObj'
const REFUSED_MS = 1500

/** Buying from a poster: by WeChat at the poster's price, without beans and without a sheet. */
export function usePosterPurchase() {
  const poster = posterOf(usePage().query)
  const ware = wareOf(poster)

  storage.remove(RECORD)
  const offer = useRecord(async () => {
    const { payType: teacType, columnId: teacId, teacherId: lecturerId } = poster
    const found = required(await columnProfile({ teacType, teacId, lecturerId }))
    storage.set(RECORD, poster)
    if (found.posterState === false) toast(NOT_ON_SALE)
    // Without a price nothing can be offered; it mustn't pass for a free order.
    return { ...found, columnPrice: found.buyState ? found.columnPrice : required(found.columnPrice) }
  })
  watch(offer.data, (found) => ware && found?.buyState && noteOwned(ware.product))
  const price = () => String(offer.data.value!.columnPrice)

  const reconsider = useAction(async (words: string) => {
    toast(words)
    await wait(REFUSED_MS)
    await offer.reload()
  })

  const purchase = usePurchase('newColumn', {
    product: () => ware!.product,
    target: () => ware!.learningPage,
    owned: () => offer.reload().then((found) => found && Boolean(found.buyState)),
    async order({ amount }) {
      const order = await generateOrderNO(orderFor(poster, amount)) // the price that was tapped, not a later one
      const refusal = REFUSALS[Number(order?.type)]
      if (!refusal) return order && { ...order, request: { promoteId: poster.promoteId } }
      void reconsider(refusal)
      return false
    },
  })

  return {
    offer,
    learningPage: ware?.learningPage,
    confirming: computed(() => ware !== undefined && isConfirming(ware.product)),
    busy: computed(() => purchase.locked || reconsider.running.value),
    buy: () => passPhone() && purchase.pay({ method: METHOD.WECHAT, amount: price() }),
  }
}
