import { computed, type Ref } from 'vue'
import { requireData } from '@/apis/http'
import type { GoodsDetailRecord, GoodsFreight } from '@/apis/records/shop'
import { getFreight } from '@/apis/shop'
import { useRequest } from '@/composables'
import { formatFreight } from '@/features/shop/amounts'

interface FreightOptions {
  goodsId: string
  goods: Readonly<Ref<GoodsDetailRecord | undefined>>
  /** The id of the address to which the product will be delivered. */
  addressId: Readonly<Ref<number | undefined>>
  quantity: Readonly<Ref<number>>
}

/**
 * What the delivery of a product costs. The record of the product contains the freight for the address that the server
 * has suggested. For another address, call `loadFreight`. If the user only changes the quantity, the page keeps showing
 * the freight that it has.
 */
export function useGoodsFreight({ goodsId, goods, addressId, quantity }: FreightOptions) {
  const freightRequest = useRequest(
    async () => {
      const requestedAddressId = addressId.value
      const fields = { goodsId, goodsNum: quantity.value, addressId: requestedAddressId }
      const loadedFreight = requireData(await getFreight(fields))
      return { ...loadedFreight, addressId: requestedAddressId }
    },
    { immediate: false },
  )

  /** The freight for the current address. `undefined` while it isn't known. */
  const freight = computed((): GoodsFreight | undefined => {
    if (addressId.value === undefined) return undefined
    const loadedFreight = freightRequest.data.value
    if (loadedFreight?.addressId === addressId.value) return loadedFreight
    // The record of the product has the same fields for the address that the server has suggested.
    const isSuggestedAddress = goods.value?.addressPojo?.addressId === addressId.value
    return isSuggestedAddress ? goods.value : undefined
  })

  return {
    loadFreight: () => void freightRequest.reload(),
    /**
     * Forgets the freight from `loadFreight`. Call this when the product has been loaded again, because its record then
     * contains a newer one.
     */
    discardLoadedFreight: freightRequest.reset,
    isUndeliverable: computed(() => freight.value !== undefined && !freight.value.isDelivery),
    /** Empty while the freight isn't known. */
    freightText: computed(() => {
      const { isDelivery: isDeliverable, deliveryCosts } = freight.value ?? {}
      return isDeliverable && deliveryCosts !== undefined ? formatFreight(deliveryCosts) : ''
    }),
  }
}
