import { computed, shallowRef } from 'vue'
import { getCartList, getDaysUntilReceived } from '@/apis/shop'
import { useHasUserLeft, useRequest } from '@/composables'
import { openAddressPage, type AddressHandBack } from '@/features/shop/addresses'
import { CART_PAGE } from '@/features/shop/routes'
import { onShow, push, usePage } from '@/navigation'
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
  const hasUserLeft = useHasUserLeft()
  /** Whether everything has to be loaded when the page is shown the next time. */
  let isOutdated = true
  /**
   * Makes the page load everything again when it is next shown. Call this before another page opens on which the user
   * may change what this page shows.
   */
  const markOutdated = () => {
    isOutdated = true
  }

  const quantity = shallowRef(1)
  const delivery = useGoodsWithDelivery(goodsId, quantity)
  const { goodsRequest, shownAddress } = delivery
  const getGoods = () => goodsRequest.data.value ?? {}
  const skuSelection = useSkuSelection(goodsId, getGoods, quantity)
  /** After how many days the server confirms by itself that the user has received the goods. */
  const autoReceiptDaysRequest = useRequest(() => getDaysUntilReceived(), { immediate: false })
  const cartRequest = useRequest(async () => toList(await getCartList()), { immediate: false })

  /**
   * Loads everything again. Returns the product, like `goodsRequest.reload`, which this function replaces for the
   * template.
   */
  async function reloadPage() {
    isOutdated = false
    skuSelection.clear()
    await Promise.all([delivery.loadGoods(), autoReceiptDaysRequest.reload(), cartRequest.reload()])
    if (goodsRequest.error.value) markOutdated()
    return goodsRequest.data.value
  }
  onShow(() => {
    if (isOutdated) return reloadPage()
  })

  /**
   * Returns whether the user has a phone number, which they need to buy something. If not, the app asks for it, and the
   * page loads everything again when it is next shown.
   */
  function requirePhoneToBuy(): boolean {
    const hasPhone = requirePhone()
    if (!hasPhone) markOutdated()
    return hasPhone
  }

  /** Opens the form for an address. Without `id`, the user adds a new one. */
  function openAddressForm(id?: number) {
    markOutdated()
    return openAddressPage(id)
  }
  const addressSheet = useGoodsAddressSheet(goodsId, () => {
    if (!hasUserLeft()) return openAddressForm()
  })
  /** `id` is that of an option in the address sheet. */
  const chooseAddress = (id: number) => delivery.chooseAddress(id, addressSheet.getAddress(id))

  const buySheet = useBuySheet(goodsId, skuSelection, {
    getGoods,
    getAddressId: () => shownAddress.value?.addressId,
    requirePhoneToBuy,
    loadCart: cartRequest.reload,
    beforeCheckout: markOutdated,
  })

  function openCart() {
    if (!requirePhoneToBuy()) return
    markOutdated()
    void push(CART_PAGE)
  }

  /** The address page calls this function after the user has saved or deleted an address there. */
  function chooseValue(result?: AddressHandBack) {
    delivery.applyAddressChange(result)
    // Usually `onShow` loads the page again when the user returns. But if the server was slow, the user is back
    // already.
    if (page.view.isVisible) void reloadPage()
  }

  return {
    // If the user tries again after an error, everything is loaded, and not only the product.
    goodsRequest: { ...goodsRequest, reload: reloadPage },
    shownAddress,
    freightText: delivery.freightText,
    isUndeliverable: delivery.isUndeliverable,
    skuSelection,
    addressSheet,
    chooseAddress,
    buySheet,
    autoReceiptDaysRequest,
    cartItemCount: computed(() => cartRequest.data.value?.length),
    requirePhoneToBuy,
    openAddressForm,
    openCart,
    chooseValue,
  }
}
