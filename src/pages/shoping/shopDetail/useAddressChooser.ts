import { computed, reactive, shallowRef } from 'vue'
import type { GoodsDeliveryAddress } from '@/apis/records/shop'
import { getGoodsShippingAddress } from '@/apis/shop'
import { addressText, type AddressChoice } from '@/features/shop/addresses'
import { useAction } from '@/habits'
import { listOf } from '@/utils/lists'

const choiceOf = (one: GoodsDeliveryAddress): AddressChoice => ({
  id: one.addressId,
  name: one.shippingAddressName,
  phone: one.shippingAddressPhone,
  address: addressText(one),
  isDefault: Boolean(one.ifDefault),
  unreachable: !one.isDelivery,
})

/** The member's addresses, each with whether these goods get there. Whoever has none goes to `addFirst`. */
export function useAddressChooser(goodsId: string, addFirst: () => unknown) {
  const addresses = shallowRef<GoodsDeliveryAddress[]>([])
  const shown = shallowRef(false)

  return reactive({
    shown,
    rows: computed(() => addresses.value.map(choiceOf)),
    placeOf: (id: number) => addresses.value.find(({ addressId }) => addressId === id)!,
    open: useAction(async () => {
      addresses.value = listOf(await getGoodsShippingAddress({ goodsId }))
      if (addresses.value.length) shown.value = true
      else await addFirst()
    }),
  })
}
