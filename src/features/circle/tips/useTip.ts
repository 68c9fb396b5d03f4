import { shallowRef } from 'vue'
import { interactRewardView } from '@/apis/circle'
import { requireData } from '@/apis/http'
import type { GratitudeRewardView } from '@/apis/records/tips'
import { useAction } from '@/composables'
import { toast } from '@/platform/feedback'
import { askToTopUp, QUERY_TYPE } from '@/services/purchase'
import { requireLoginAndPhone } from '@/store/gate'
import { toCents } from '@/utils/prices'
import { useHeartBurst } from './useHeartBurst'
import {
  useTipPurchase,
  type TipItem,
  type TipPurchaseOptions,
  type TipPurpose,
  type TipSelection,
} from './useTipPurchase'

const MAX_TIPS = 100

/**
 * Lets the user thank somebody with a tip, from the first tap to the hearts that rise after the payment. `TipPopup`
 * shows the popup and the pay sheet.
 *
 *     const tip = useTip('lessonTip', { target: () => `/pages/home/mutualDetail/MutualDetail?id=${id}` })
 *     <button @click="tip.openPopup(item)">感恩<HeartBurst v-if="tip.areHeartsShown.value" /></button>
 *     <TipPopup :tip="tip" text="希望我的分享能帮助到你" />
 */
export function useTip(purpose: TipPurpose, options: TipPurchaseOptions) {
  const item = shallowRef<TipItem>()
  /** The amounts to choose from, and the user's coin balance. */
  const offer = shallowRef<GratitudeRewardView>()
  const selectedIndex = shallowRef(0)
  const isPopupOpen = shallowRef(false)
  const { areHeartsShown, showHearts } = useHeartBurst()

  function getSelection(): TipSelection | undefined {
    if (!item.value || !offer.value) return undefined
    return { item: item.value, offer: offer.value, amount: offer.value.gratitudeAmount?.[selectedIndex.value] }
  }

  const purchase = useTipPurchase(purpose, getSelection, {
    ...options,
    onTipped(tippedItem) {
      closePopup()
      showHearts()
      options.onTipped?.(tippedItem)
    },
  })

  const openPopup = useAction(async (newItem: TipItem) => {
    if (!requireLoginAndPhone() || purchase.isLocked) return
    if ((newItem.tipCount ?? 0) >= MAX_TIPS) return toast('已达感恩上限')
    offer.value = requireData(await interactRewardView(newItem.fields))
    item.value = newItem
    selectedIndex.value = 0
    isPopupOpen.value = true
  })

  function closePopup() {
    isPopupOpen.value = false
  }

  async function giveTip() {
    const price = getSelection()?.amount
    if (price === undefined) return
    const isBalanceTooLow = purchase.usesCoins && toCents(offer.value?.remainingSum) < toCents(price)
    if (isBalanceTooLow) {
      closePopup()
      return askToTopUp()
    }
    // The pay sheet replaces the popup. Coins are paid without a pay sheet, so the popup stays open until they are
    // taken.
    if (!purchase.usesCoins) closePopup()
    await purchase.start({ variant: 'plain', queryType: QUERY_TYPE.TIP, priceInfo: { price } })
  }

  return { item, offer, selectedIndex, isPopupOpen, areHeartsShown, purchase, openPopup, closePopup, giveTip }
}
export type Tip = ReturnType<typeof useTip>
