import { computed, type Ref } from 'vue'
import { requireData } from '@/apis/http'
import type { GoodsDetailRecord, GoodsFreight } from '@/apis/records/shop'
import { getGoodsExpressTemplate } from '@/apis/shop'
import { useRequest } from '@/composables'
import { formatFreight } from '@/features/shop/amounts'

interface FreightOptions {
  goodsId: string
  goods: Readonly<Ref<GoodsDetailRecord | undefined>>
  /** The id of the address to which the product will be delivered. */
  addressId: Readonly<Ref<number | undefined>>
  getQuantity(): number
}

/**
 * What the delivery of a product costs. The record of the product contains the freight for the address that the server
 * has suggested. For other addresses and quantities, call `loadFreight`.
 */
export function useGoodsFreight({ goodsId, goods, addressId, getQuantity }: FreightOptions) {
  const freightRequest = useRequest(
    async () => {
      const requestedAddressId = addressId.value
      const fields = { goodsId, goodsNum: getQuantity(), addressId: requestedAddressId }
      const loadedFreight = requireData(await getGoodsExpressTemplate(fields))
      return { ...loadedFreight, addressId: requestedAddressId }
    },
    { immediate: false },
  )

  /** Each freight is only valid for the address that it was loaded for. `undefined` while the right one isn't known. */
  const freight = computed((): GoodsFreight | undefined => {
    if (addressId.value === undefined) return undefined
    const loadedFreight = freightRequest.data.value
    if (loadedFreight?.addressId === addressId.value) return loadedFreight
    const suggestedAddressId = goods.value?.addressPojo?.addressId
    return suggestedAddressId === addressId.value ? goods.value : undefined
  })

  return {
    loadFreight: () => void freightRequest.reload(),
    /**
     * Call this when the product has been loaded again. Otherwise the older freight would hide the one in its record.
     */
    discardLoadedFreight: freightRequest.reset,
    isUndeliverable: computed(() => freight.value !== undefined && !freight.value.isDelivery),
    /** Empty while the freight isn't known. */
    freightText: computed(() => {
      const { isDelivery, deliveryCosts } = freight.value ?? {}
      return isDelivery && deliveryCosts !== undefined ? formatFreight(deliveryCosts) : ''
    }),
  }
}
