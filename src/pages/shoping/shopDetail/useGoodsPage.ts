import { computed } from 'vue'
import { getCartList, getReceiveTime } from '@/apis/shop'
import { openAddressPage, type AddressHandBack } from '@/features/shop/addresses'
import { CART } from '@/features/shop/places'
import { useRecord } from '@/habits'
import { onShow, push, topPage, usePage } from '@/navigation'
import { passPhone } from '@/store/gate'
import { listOf } from '@/utils/lists'
import { useAddressChooser } from './useAddressChooser'
import { useBuying } from './useBuying'
import { useChoice } from './useChoice'
import { useGoods } from './useGoods'

/** Ties the page's parts together, and loads them afresh after every page that may have changed them. */
export function useGoodsPage(goodsId: string) {
  const page = usePage()
  let outdated = true
  const outdate = () => {
    outdated = true
  }

  const goods = useGoods(goodsId, (): number => choice.count)
  const found = () => goods.record.data.value ?? {}
  const choice = useChoice(goodsId, found)
  const days = useRecord(() => getReceiveTime(), { now: false })
  const cart = useRecord(async () => listOf(await getCartList()), { now: false })

  async function reload() {
    outdated = false
    choice.clear()
    await Promise.all([goods.load(), days.reload(), cart.reload()])
    if (goods.record.failure.value) outdate()
    return goods.record.data.value
  }
  onShow(() => outdated && reload())

  function hasPhone() {
    const passed = passPhone()
    if (!passed) outdate()
    return passed
  }
  function editAddress(id?: number) {
    outdate()
    return openAddressPage(id)
  }

  return {
    /** Its retry brings the cart's count and the notice along. */
    record: { ...goods.record, reload },
    goods,
    choice,
    days,
    hasPhone,
    editAddress,
    cartCount: computed(() => cart.data.value?.length),
    chooser: useAddressChooser(goodsId, () => topPage.value === page && editAddress()),
    buying: useBuying(goodsId, choice, {
      goods: found,
      addressId: () => goods.destination.value?.id,
      passPhone: hasPhone,
      loadCart: cart.reload,
      leaving: outdate,
    }),
    openCart() {
      if (!hasPhone()) return
      outdate()
      void push(CART)
    },
    chooseValue(value?: AddressHandBack) {
      goods.takeHandBack(value)
      // The member may be back before the server has answered the address page.
      if (page.view.shown) void reload()
    },
  }
}
