import { computed, shallowRef } from 'vue'
import { requireData } from '@/apis/http'
import { NO_ADDRESS_ID, type GoodsDetailRecord, type GoodsFreight, type RegionNames } from '@/apis/records/shop'
import { getGoodsExpressTemplate, getGoodsInfo } from '@/apis/shop'
import { useRequest } from '@/composables'
import { formatRegion, type AddressHandBack } from '@/features/shop/addresses'
import { formatFreight } from '@/features/shop/amounts'

interface Destination {
  addressId: number
  region: string
}

/** The goods, the address for their delivery, and what the delivery costs. */
export function useGoods(goodsId: string, getQuantity: () => number) {
  /** The address that the user has chosen. Without it, the server suggests one. */
  const chosenDestination = shallowRef<Destination>()
  /**
   * An address that the user has just saved stays chosen when the goods are loaded again. Others are forgotten then.
   */
  let keepsDestination = false

  const goodsRequest = useRequest<GoodsDetailRecord>(
    async () => {
      if (!goodsId) return {}
      const addressId = keepsDestination ? chosenDestination.value?.addressId : undefined
      return getGoodsInfo({ addressId, goodsId })
    },
    { immediate: false },
  )
  const destination = computed(() => {
    if (chosenDestination.value) return chosenDestination.value
    const suggestedAddress = goodsRequest.data.value?.addressPojo
    if (!suggestedAddress || suggestedAddress.addressId === NO_ADDRESS_ID) return undefined
    return toDestination(suggestedAddress.addressId, suggestedAddress)
  })

  /** The freight for the quantity that was selected when the address was chosen. */
  const freightRequest = useRequest(
    async () => {
      const { addressId } = destination.value!
      const fields = { goodsId, goodsNum: getQuantity(), addressId }
      return { addressId, ...requireData(await getGoodsExpressTemplate(fields)) }
    },
    { immediate: false },
  )
  /**
   * The record of the goods contains a freight as well. Each of the two is only valid for the address that it was
   * loaded for.
   */
  const freight = computed((): GoodsFreight | undefined => {
    const addressId = destination.value?.addressId
    if (addressId === undefined) return undefined
    if (freightRequest.data.value?.addressId === addressId) return freightRequest.data.value
    return goodsRequest.data.value?.addressPojo?.addressId === addressId ? goodsRequest.data.value : undefined
  })

  async function loadGoods() {
    if (!keepsDestination) chosenDestination.value = undefined
    const goods = await goodsRequest.reload()
    if (!goods) return
    freightRequest.reset()
    if (goods.id && destination.value) void freightRequest.reload()
  }

  return {
    goodsRequest,
    loadGoods,
    destination,
    isUndeliverable: computed(() => freight.value !== undefined && !freight.value.isDelivery),
    /** Empty as long as the freight isn't known. */
    freightText: computed(() => {
      const { isDelivery, deliveryCosts } = freight.value ?? {}
      return isDelivery && deliveryCosts !== undefined ? formatFreight(deliveryCosts) : ''
    }),
    chooseAddress(addressId: number, region: RegionNames) {
      chosenDestination.value = toDestination(addressId, region)
      void freightRequest.reload()
    },
    /** Call this when the user has saved or deleted an address on the address page. */
    applyAddressChange(result?: AddressHandBack) {
      const isSaved = result?.fromSaveAddress === true
      keepsDestination = isSaved
      chosenDestination.value = isSaved ? toDestination(result.newAddressId, result) : undefined
    },
  }
}

const toDestination = (addressId: number, region: RegionNames): Destination => ({
  addressId,
  region: formatRegion(region),
})
