import { computed, reactive, shallowRef } from 'vue'
import type { GoodsDeliveryAddress } from '@/apis/records/shopAddresses'
import { getGoodsShippingAddress } from '@/apis/shop'
import { useAction } from '@/composables'
import { formatAddress, type AddressOption } from '@/features/shop/addresses'
import { toList } from '@/utils/lists'

/**
 * The sheet in which the user chooses where a product will be delivered. If the user has no address yet,
 * `addFirstAddress` runs instead of opening the sheet.
 */
export function useGoodsAddressSheet(goodsId: string, addFirstAddress: () => unknown) {
  const addresses = shallowRef<GoodsDeliveryAddress[]>([])
  const isOpen = shallowRef(false)

  const open = useAction(async () => {
    addresses.value = toList(await getGoodsShippingAddress({ goodsId }))
    if (addresses.value.length) isOpen.value = true
    else await addFirstAddress()
  })
  function close() {
    isOpen.value = false
  }

  // Reactive, so that templates can use the refs without `.value`.
  return reactive({
    isOpen,
    options: computed(() => addresses.value.map(toAddressOption)),
    /** Returns the address for the `id` of one of the `options`. */
    getAddress: (id: number) => addresses.value.find(({ addressId }) => addressId === id)!,
    open,
    close,
  })
}

const toAddressOption = (address: GoodsDeliveryAddress): AddressOption => ({
  id: address.addressId,
  name: address.shippingAddressName,
  phone: address.shippingAddressPhone,
  address: formatAddress(address),
  isDefault: Boolean(address.ifDefault),
  isUndeliverable: !address.isDelivery,
})
