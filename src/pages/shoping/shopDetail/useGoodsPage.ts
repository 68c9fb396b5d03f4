import { computed } from 'vue'
import { getCartList, getReceiveTime } from '@/apis/shop'
import { openAddressPage, type AddressHandBack } from '@/features/shop/addresses'
import { CART_PAGE } from '@/features/shop/routes'
import { useRequest } from '@/composables'
import { onShow, push, topPage, usePage } from '@/navigation'
import { requirePhone } from '@/store/gate'
import { toList } from '@/utils/lists'
import { useAddressChooser } from './useAddressChooser'
import { useBuying } from './useBuying'
import { useSkuChoice } from './useChoice'
import { useGoods } from './useGoods'

/** Connects the parts of the page, and loads their data again after the user has been on a page that may have changed it. */
export function useGoodsPage(goodsId: string) {
  const page = usePage()
  let isOutdated = true
  const markOutdated = () => {
    isOutdated = true
  }

  const goods = useGoods(goodsId, (): number => choice.count)
  const getGoods = () => goods.goodsRequest.data.value ?? {}
  const choice = useSkuChoice(goodsId, getGoods)
  const receiptDays = useRequest(() => getReceiveTime(), { immediate: false })
  const cart = useRequest(async () => toList(await getCartList()), { immediate: false })

  async function reload() {
    isOutdated = false
    choice.clear()
    await Promise.all([goods.load(), receiptDays.reload(), cart.reload()])
    if (goods.goodsRequest.error.value) markOutdated()
    return goods.goodsRequest.data.value
  }
  onShow(() => {
    if (isOutdated) return reload()
  })

  /** Returns whether the user has a phone number. If not, they are asked for it, and everything is loaded again afterwards. */
  function ensurePhone() {
    const isAllowed = requirePhone()
    if (!isAllowed) markOutdated()
    return isAllowed
  }
  function editAddress(id?: number) {
    markOutdated()
    return openAddressPage(id)
  }

  return {
    /** Retrying after an error also loads the cart and the days. */
    record: { ...goods.goodsRequest, reload },
    goods,
    choice,
    receiptDays,
    ensurePhone,
    editAddress,
    cartCount: computed(() => cart.data.value?.length),
    chooser: useAddressChooser(goodsId, () => topPage.value === page && editAddress()),
    buying: useBuying(goodsId, choice, {
      getGoods,
      getAddressId: () => goods.destination.value?.id,
      requirePhone: ensurePhone,
      loadCart: cart.reload,
      beforeCheckout: markOutdated,
    }),
    openCart() {
      if (!ensurePhone()) return
      markOutdated()
      void push(CART_PAGE)
    },
    /** The address page calls this after the user has saved or deleted an address. */
    chooseValue(value?: AddressHandBack) {
      goods.applyAddressChange(value)
      // If the server was slow, the user may have left the address page already. Then `onShow` has run before this.
      if (page.view.isVisible) void reload()
    },
  }
}
