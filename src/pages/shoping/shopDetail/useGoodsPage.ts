import { computed } from 'vue'
import { getCartList, getReceiveTime } from '@/apis/shop'
import { useRequest } from '@/composables'
import { openAddressPage, type AddressHandBack } from '@/features/shop/addresses'
import { CART_PAGE } from '@/features/shop/routes'
import { onShow, push, topPage, usePage } from '@/navigation'
import { requirePhone } from '@/store/gate'
import { toList } from '@/utils/lists'
import { useBuySheet } from './useBuySheet'
import { useGoodsAddressSheet } from './useGoodsAddressSheet'
import { useGoodsWithDelivery } from './useGoodsWithDelivery'
import { useSkuSelection } from './useSkuSelection'

/**
 * Connects the parts of the page. Loads everything again when the user returns from a page that may have changed it.
 */
export function useGoodsPage(goodsId: string) {
  const page = usePage()
  /** Everything has to be loaded when the page is shown the next time. */
  let isOutdated = true
  const markOutdated = () => {
    isOutdated = true
  }

  // The delivery needs the quantity, and the selection needs the product. So `getQuantity` uses `skuSelection`, which
  // exists by the time it is called. TypeScript can't infer its type in such a circle.
  const getQuantity = (): number => skuSelection.quantity
  const goodsWithDelivery = useGoodsWithDelivery(goodsId, getQuantity)
  const { goodsRequest, shownAddress } = goodsWithDelivery
  const getGoods = () => goodsRequest.data.value ?? {}
  const skuSelection = useSkuSelection(goodsId, getGoods)
  /** After how many days the server confirms by itself that the user has received the goods. */
  const autoReceiptDaysRequest = useRequest(() => getReceiveTime(), { immediate: false })
  const cartRequest = useRequest(async () => toList(await getCartList()), { immediate: false })

  async function reloadPage() {
    isOutdated = false
    skuSelection.clear()
    await Promise.all([goodsWithDelivery.loadGoods(), autoReceiptDaysRequest.reload(), cartRequest.reload()])
    if (goodsRequest.error.value) markOutdated()
    return goodsRequest.data.value
  }
  onShow(() => {
    if (isOutdated) return reloadPage()
  })

  /**
   * Returns whether the user has a phone number. If not, the user is asked for it, and everything is loaded again
   * afterwards.
   */
  function hasPhoneOrAsksForIt(): boolean {
    const hasPhone = requirePhone()
    if (!hasPhone) markOutdated()
    return hasPhone
  }

  /** Without `id`, the user adds a new address. */
  function openAddressForm(id?: number) {
    markOutdated()
    return openAddressPage(id)
  }
  const addressSheet = useGoodsAddressSheet(goodsId, () => {
    const hasUserLeft = topPage.value !== page
    if (!hasUserLeft) return openAddressForm()
  })

  const buySheet = useBuySheet(goodsId, skuSelection, {
    getGoods,
    getAddressId: () => shownAddress.value?.addressId,
    hasPhoneOrAsksForIt,
    loadCart: cartRequest.reload,
    beforeCheckout: markOutdated,
  })

  function openCart() {
    if (!hasPhoneOrAsksForIt()) return
    markOutdated()
    void push(CART_PAGE)
  }

  /** The address page calls this function after the user has saved or deleted an address there. */
  function chooseValue(result?: AddressHandBack) {
    goodsWithDelivery.applyAddressChange(result)
    // Usually `onShow` loads the page again when the user returns. But if the server was slow, the user is back
    // already.
    if (page.view.isVisible) void reloadPage()
  }

  return {
    ...goodsWithDelivery,
    // If the user tries again after an error, everything is loaded, and not only the product.
    goodsRequest: { ...goodsRequest, reload: reloadPage },
    skuSelection,
    addressSheet,
    buySheet,
    autoReceiptDaysRequest,
    cartItemCount: computed(() => cartRequest.data.value?.length),
    hasPhoneOrAsksForIt,
    openAddressForm,
    openCart,
    chooseValue,
  }
}
