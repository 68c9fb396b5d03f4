import { computed } from 'vue'
import { getCartList, getReceiveTime } from '@/apis/shop'
import { useRequest } from '@/composables'
import { openAddressPage, type AddressHandBack } from '@/features/shop/addresses'
import { CART_PAGE } from '@/features/shop/routes'
import { onShow, push, topPage, usePage } from '@/navigation'
import { requirePhone } from '@/store/gate'
import { toList } from '@/utils/lists'
import { useBuySheet } from './useBuySheet'
import { useGoods } from './useGoods'
import { useGoodsAddressSheet } from './useGoodsAddressSheet'
import { useSkuSelection } from './useSkuSelection'

/**
 * Connects the parts of the page. Loads everything again when the user returns from a page that may have changed it.
 */
export function useGoodsPage(goodsId: string) {
  const page = usePage()
  let isOutdated = true
  const markOutdated = () => {
    isOutdated = true
  }

  const goods = useGoods(goodsId, (): number => skuSelection.quantity)
  const { goodsRequest, destination } = goods
  const getGoods = () => goodsRequest.data.value ?? {}
  const skuSelection = useSkuSelection(goodsId, getGoods)
  const receiptDaysRequest = useRequest(() => getReceiveTime(), { immediate: false })
  const cartRequest = useRequest(async () => toList(await getCartList()), { immediate: false })

  async function reload() {
    isOutdated = false
    skuSelection.clear()
    await Promise.all([goods.loadGoods(), receiptDaysRequest.reload(), cartRequest.reload()])
    if (goodsRequest.error.value) markOutdated()
    return goodsRequest.data.value
  }
  onShow(() => {
    if (isOutdated) return reload()
  })

  /**
   * Returns whether the user has a phone number. If not, the user is asked for it, and everything is loaded again
   * afterwards.
   */
  function ensurePhone() {
    const hasPhone = requirePhone()
    if (!hasPhone) markOutdated()
    return hasPhone
  }

  function editAddress(id?: number) {
    markOutdated()
    return openAddressPage(id)
  }

  function openCart() {
    if (!ensurePhone()) return
    markOutdated()
    void push(CART_PAGE)
  }

  return {
    goods: {
      ...goods,
      // If the user tries again after an error, the cart and the days are loaded as well.
      goodsRequest: { ...goodsRequest, reload },
    },
    skuSelection,
    addressSheet: useGoodsAddressSheet(goodsId, () => topPage.value === page && editAddress()),
    buySheet: useBuySheet(goodsId, skuSelection, {
      getGoods,
      getAddressId: () => destination.value?.addressId,
      requirePhone: ensurePhone,
      loadCart: cartRequest.reload,
      beforeCheckout: markOutdated,
    }),
    receiptDaysRequest,
    cartRowCount: computed(() => cartRequest.data.value?.length),
    ensurePhone,
    editAddress,
    openCart,
    /** The address page calls this function after the user has saved or deleted an address there. */
    chooseValue(result?: AddressHandBack) {
      goods.applyAddressChange(result)
      // Usually `onShow` loads the goods again. But if the server was slow, the user is back already.
      if (page.view.isVisible) void reload()
    },
  }
}
