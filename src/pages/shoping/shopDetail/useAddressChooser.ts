/*
 * Each opening loads the address list anew, and only then decides between showing it and running
 * `addFirst`. The displayed rows and `findAddress` both read that one list.
 */
import { computed, reactive, shallowRef } from 'vue'
import type { GoodsDeliveryAddress } from '@/apis/records/shop'
import { getGoodsShippingAddress } from '@/apis/shop'
import { formatAddress, type AddressOption } from '@/features/shop/addresses'
import { useAction } from '@/composables'
import { toList } from '@/utils/lists'

/** The user's addresses, and whether these goods can be delivered there. If there is no address yet, `addFirst` runs. */
export function useAddressChooser(goodsId: string, addFirst: () => unknown) {
  const addresses = shallowRef<GoodsDeliveryAddress[]>([])
  const isOpen = shallowRef(false)

  return reactive({
    isOpen,
    rows: computed(() => addresses.value.map(toChoice)),
    // Pass only an id from the current `rows`: for others this yields `undefined`, despite the
    // `!`.
    findAddress: (id: number) => addresses.value.find(({ addressId }) => addressId === id)!,
    open: useAction(async () => {
      // Replace the array as a whole, because a `shallowRef` doesn't notice changes inside it.
      addresses.value = toList(await getGoodsShippingAddress({ goodsId }))
      if (addresses.value.length) isOpen.value = true
      else await addFirst()
    }),
  })
}

/**
 * A missing `isDelivery` counts as undeliverable.
 */
const toChoice = (address: GoodsDeliveryAddress): AddressOption => ({
  id: address.addressId,
  name: address.shippingAddressName,
  phone: address.shippingAddressPhone,
  address: formatAddress(address),
  isDefault: Boolean(address.ifDefault),
  isUndeliverable: !address.isDelivery,
})
