import { computed, shallowRef } from 'vue'
import { NO_ADDRESS_ID, type GoodsDetailRecord, type RegionNames } from '@/apis/records/shop'
import { getGoodsInfo } from '@/apis/shop'
import { useRequest } from '@/composables'
import { formatRegion, type AddressHandBack } from '@/features/shop/addresses'
import { useGoodsFreight } from './useGoodsFreight'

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
  const { loadFreight, forgetFreight, isUndeliverable, freightText } = useGoodsFreight({
    goodsId,
    goods: goodsRequest.data,
    addressId: computed(() => destination.value?.addressId),
    getQuantity,
  })

  async function loadGoods() {
    if (!keepsDestination) chosenDestination.value = undefined
    const goods = await goodsRequest.reload()
    if (!goods) return
    forgetFreight()
    if (goods.id && destination.value) loadFreight()
  }

  return {
    goodsRequest,
    loadGoods,
    destination,
    isUndeliverable,
    freightText,
    chooseAddress(addressId: number, region: RegionNames) {
      chosenDestination.value = toDestination(addressId, region)
      loadFreight()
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
