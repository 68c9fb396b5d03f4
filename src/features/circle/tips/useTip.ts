import { shallowRef } from 'vue'
import { loadPopupContent } from '@/apis/circle'
import { requireData } from '@/apis/http'
import type { GratitudeRewardView } from '@/apis/records/tips'
import { useAction } from '@/composables'
import { toast } from '@/platform/feedback'
import { askToTopUp, QUERY_TYPE } from '@/services/purchase'
import { requireLoginAndPhoneNumber } from '@/store/gate'
import { toCents } from '@/utils/prices'
import { useHeartBurst } from './useHeartBurst'
import {
  useTipPurchase,
  type TipItem,
  type TipPurchaseOptions,
  type TipPurpose,
  type TipSelection,
} from './useTipPurchase'

/** A post or comment that has been tipped this many times accepts no more tips. */
const MAX_TIPS_PER_ITEM = 100

/**
 * Lets the user tip somebody: opens the popup, takes the payment, and then shows an animation with hearts. `TipPopup`
 * renders the popup and the pay sheet.
 *
 *     const tip = useTip('lessonTip', { getReturnUrl: () => `/pages/home/mutualDetail/MutualDetail?id=${id}` })
 *     <button @click="tip.openPopup(item)">感恩<HeartBurst v-if="tip.areHeartsShown.value" /></button>
 *     <TipPopup :tip="tip" text="希望我的分享能帮助到你" />
 */
export function useTip(purpose: TipPurpose, options: TipPurchaseOptions) {
  const item = shallowRef<TipItem>()
  /** The amounts to choose from, the user's coin balance, and who has tipped already. */
  const popupContent = shallowRef<GratitudeRewardView>()
  const selectedAmountIndex = shallowRef(0)
  const isPopupOpen = shallowRef(false)
  const { areHeartsShown, showHearts } = useHeartBurst()

  function getSelection(): TipSelection | undefined {
    const amount = popupContent.value?.gratitudeAmount?.[selectedAmountIndex.value]
    if (!item.value || amount === undefined) return undefined
    return { item: item.value, amount, coinBalance: popupContent.value?.remainingSum }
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
    if (!requireLoginAndPhoneNumber()) return
    if (purchase.isLocked) return // The previous tip is still being paid.
    if ((newItem.tipCount ?? 0) >= MAX_TIPS_PER_ITEM) return toast('已达感恩上限')
    popupContent.value = requireData(await loadPopupContent(newItem.idFields))
    item.value = newItem
    selectedAmountIndex.value = 0
    isPopupOpen.value = true
  })

  function closePopup() {
    isPopupOpen.value = false
  }

  async function giveTip() {
    const selection = getSelection()
    if (!selection) return
    const { amount, coinBalance } = selection
    // If the server hasn't sent the balance, this is false, and the server decides whether there are enough coins.
    const isBalanceTooLow = purchase.usesCoins && toCents(coinBalance) < toCents(amount)
    if (isBalanceTooLow) {
      closePopup()
      return askToTopUp()
    }
    // The pay sheet replaces the popup. A payment with coins has no pay sheet, so the popup stays open until the server
    // has taken the coins.
    if (!purchase.usesCoins) closePopup()
    await purchase.start({ variant: 'plain', queryType: QUERY_TYPE.TIP, priceInfo: { price: amount } })
  }

  return {
    item,
    popupContent,
    selectedAmountIndex,
    isPopupOpen,
    areHeartsShown,
    purchase,
    openPopup,
    closePopup,
    giveTip,
  }
}
export type Tip = ReturnType<typeof useTip>
