import { computed, onScopeDispose, shallowRef } from 'vue'
import { createSilentError, requireData, type Fields } from '@/apis/http'
import { createGratitudeOrder, interactRewardView } from '@/apis/interactLearning'
import type { GratitudeRewardView } from '@/apis/records/circle'
import { useAction } from '@/composables'
import type { Params } from '@/navigation'
import { showDialog, toast } from '@/platform/feedback'
import { askToTopUp, QUERY_TYPE, onBought, usePurchase, type Product } from '@/services/purchase'
import { requireLoginAndPhone } from '@/store/gate'
import { toCents } from '@/utils/prices'

/** What the user tips for: a post, a comment or a lesson. */
interface TipItem {
  product: Product
  /** Identify the item in the requests for the offer and for the order. */
  fields: Fields
  /** Further fields of the order, such as who receives the tip. */
  orderFields: Fields
  /** Shown at the top of the popup. */
  picture?: string
  /** The page with the terms. */
  terms: { path: string; query: Params }
  /** How many tips the item has, if their number is limited. */
  tipCount?: number
  /** The user has tipped for this item before. Missing if that isn't known. */
  hasTipped?: boolean
}

interface TipOptions {
  /** Returns the address of the page. It opens after the payment. */
  target(): string
  /** A tip has arrived. `item` is missing if the page was opened anew since the user paid. */
  onTipped?(item?: TipItem): unknown
  /** Loads whether the user has tipped for this product. Resolves with `undefined` if that can't be found out. */
  checkTipped?(product: Product): Promise<boolean | undefined>
}

const MAX_TIPS = 100
const HEARTS_MS = 2000

/**
 * Lets the user thank somebody with a tip, from the first tap to the hearts that rise afterwards. `TipPopup` shows the popup
 * and the pay sheet.
 *
 *     const tip = useTip('lessonTip', { target: () => `/pages/home/mutualDetail/MutualDetail?id=${id}` })
 *     <button @click="tip.openPopup(item)">感恩<HeartBurst v-if="tip.areHeartsShown.value" /></button>
 *     <TipPopup :tip="tip" text="希望我的分享能帮助到你" />
 */
export function useTip(purpose: 'postTip' | 'lessonTip', { target, onTipped, checkTipped }: TipOptions) {
  const item = shallowRef<TipItem>()
  const offer = shallowRef<GratitudeRewardView>()
  const isPopupOpen = shallowRef(false)
  const selectedIndex = shallowRef(0)
  const selectedAmount = computed(() => offer.value?.gratitudeAmount?.[selectedIndex.value])
  const areHeartsShown = shallowRef(false)
  /** The item of the latest order. The popup may show another one by now. */
  let orderedItem: TipItem | undefined
  /** A tip whose response was lost, and nothing tells whether its coins were taken. */
  let unconfirmedProduct: Product | undefined

  const purchase = usePurchase(purpose, {
    product: createProduct,
    target,
    payWithCoins,
    checkOwned: checkCoinsTaken,
    async createOrder() {
      const order = await placeOrder()
      return order?.orderCode ? { orderId: order.orderId, orderNo: order.orderCode } : null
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
    const price = selectedAmount.value
    if (price === undefined) return
    const isBalanceTooLow = purchase.paysWithCoins && toCents(offer.value?.remainingSum) < toCents(price)
    if (isBalanceTooLow) {
      closePopup()
      return askToTopUp()
    }
    // The pay sheet replaces the popup. Coins are taken without a pay sheet: then the popup stays open until they are taken.
    if (!purchase.paysWithCoins) closePopup()
    await purchase.start({ variant: 'plain', queryType: QUERY_TYPE.TIP, priceInfo: { price } })
  }

  function createProduct(): Product {
    const { product, hasTipped } = item.value!
    if (!purchase.paysWithCoins) return product
    const balanceAfterPurchase = toCents(offer.value!.remainingSum) - toCents(selectedAmount.value)
    return { ...product, balanceAfterPurchase, isFirst: hasTipped === false }
  }

  function placeOrder() {
    orderedItem = item.value!
    const { fields, orderFields } = orderedItem
    return createGratitudeOrder({ ...fields, ...orderFields, reward: selectedAmount.value })
  }

  /** If the previous tip for this item is unconfirmed, the user decides whether to tip again. */
  async function payWithCoins() {
    const { kind, id } = item.value!.product
    const isUnconfirmed = unconfirmedProduct?.kind === kind && unconfirmedProduct.id === id
    if (isUnconfirmed) {
      const { confirmed } = await showDialog({
        title: '温馨提示',
        text: '上一次可能已经感恩成功，请先查看一下余额。要再感恩一次吗？',
        confirmText: '再次感恩',
        showCancel: true,
      })
      if (!confirmed) throw createSilentError()
      unconfirmedProduct = undefined
    }
    return requireData(await placeOrder())
  }

  /**
   * Finds out whether coins were taken although the response was lost. The user's first tip is shown at the item itself. A
   * further one only changes the balance: if that is as low as expected, the coins were taken. Any other balance proves
   * nothing, because the server may update it late, and it may have changed for other reasons.
   */
  async function checkCoinsTaken(product: Product): Promise<boolean | undefined> {
    const { balanceAfterPurchase, isFirst } = product
    if (balanceAfterPurchase === undefined || !item.value) return false
    const hasTipped = isFirst ? await checkTipped?.(product) : undefined
    if (hasTipped !== undefined) return hasTipped
    const latestOffer = await interactRewardView(item.value.fields).catch(() => undefined)
    if (!latestOffer) return undefined
    const areCoinsTaken = toCents(latestOffer.remainingSum) === balanceAfterPurchase
    unconfirmedProduct = areCoinsTaken ? undefined : product
    return areCoinsTaken
  }

  let heartsTimer: ReturnType<typeof setTimeout> | undefined
  function showHearts() {
    areHeartsShown.value = true
    clearTimeout(heartsTimer)
    heartsTimer = setTimeout(() => {
      areHeartsShown.value = false
    }, HEARTS_MS)
  }
  onScopeDispose(() => clearTimeout(heartsTimer))

  onBought(purpose, () => {
    closePopup()
    showHearts()
    onTipped?.(orderedItem)
  })

  return { item, offer, isPopupOpen, selectedIndex, areHeartsShown, purchase, openPopup, closePopup, giveTip }
}
export type Tip = ReturnType<typeof useTip>
