import { computed, type Ref } from 'vue'
import { requireData } from '@/apis/http'
import type { GoodsDetailRecord, GoodsFreight } from '@/apis/records/shop'
import { getGoodsExpressTemplate } from '@/apis/shop'
import { useRequest } from '@/composables'
import { formatFreight } from '@/features/shop/amounts'

interface FreightOptions {
  goodsId: string
  goods: Readonly<Ref<GoodsDetailRecord | undefined>>
  /** The id of the address to which the goods are delivered. */
  addressId: Readonly<Ref<number | undefined>>
  getQuantity(): number
}

/**
 * What the delivery of the goods costs. The record of the goods contains the freight for the address that the server
 * has suggested. For other addresses, and when the quantity has changed, call `loadFreight`.
 */
export function useGoodsFreight({ goodsId, goods, addressId, getQuantity }: FreightOptions) {
  const freightRequest = useRequest(
    async () => {
      const fields = { goodsId, goodsNum: getQuantity(), addressId: addressId.value }
      return { addressId: fields.addressId, ...requireData(await getGoodsExpressTemplate(fields)) }
    },
    { immediate: false },
  )

  /** Each freight is only valid for the address that it was loaded for. `undefined` while the right one isn't known. */
  const freight = computed((): GoodsFreight | undefined => {
    if (addressId.value === undefined) return undefined
    if (freightRequest.data.value?.addressId === addressId.value) return freightRequest.data.value
    return goods.value?.addressPojo?.addressId === addressId.value ? goods.value : undefined
  })

  return {
    loadFreight: () => void freightRequest.reload(),
    /** Call this when the goods have been loaded again, with a newer freight. */
    forgetFreight: freightRequest.reset,
    isUndeliverable: computed(() => freight.value !== undefined && !freight.value.isDelivery),
    /** Empty while the freight isn't known. */
    freightText: computed(() => {
      const { isDelivery, deliveryCosts } = freight.value ?? {}
      return isDelivery && deliveryCosts !== undefined ? formatFreight(deliveryCosts) : ''
    }),
  }
}
