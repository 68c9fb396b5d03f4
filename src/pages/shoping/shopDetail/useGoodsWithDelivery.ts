import { computed, shallowRef, type Ref } from 'vue'
import type { GoodsDetailRecord } from '@/apis/records/shop'
import { NO_ADDRESS_ID, type RegionNames } from '@/apis/records/shopAddresses'
import { getGoodsInfo } from '@/apis/shop'
import { useRequest } from '@/composables'
import { formatRegion, type AddressHandBack } from '@/features/shop/addresses'
import { useGoodsFreight } from './useGoodsFreight'

interface ShownAddress {
  addressId: number
  regionText: string
}

/** The product, the address to which it will be delivered, and what the delivery costs. */
export function useGoodsWithDelivery(goodsId: string, quantity: Readonly<Ref<number>>) {
  /** The address that the user has chosen. Without it, the server suggests one. */
  const chosenAddress = shallowRef<ShownAddress>()
  /**
   * Whether `loadGoods` keeps the chosen address. By default, it asks the server for a new suggestion. Once the user has
   * saved an address on the address page, it keeps that address, or the one that they choose later. A deletion on the
   * address page ends this.
   */
  let keepsChosenAddress = false

  const goodsRequest = useRequest<GoodsDetailRecord>(
    async () => {
      if (!goodsId) return {} // A record without an id, as for a product that doesn't exist.
      return getGoodsInfo({ addressId: chosenAddress.value?.addressId, goodsId })
    },
    { immediate: false },
  )
  const shownAddress = computed(() => {
    if (chosenAddress.value) return chosenAddress.value
    const suggestedAddress = goodsRequest.data.value?.addressPojo
    if (!suggestedAddress || suggestedAddress.addressId === NO_ADDRESS_ID) return undefined
    return toShownAddress(suggestedAddress.addressId, suggestedAddress)
  })
  const { loadFreight, discardLoadedFreight, isUndeliverable, freightText } = useGoodsFreight({
    goodsId,
    goods: goodsRequest.data,
    addressId: computed(() => shownAddress.value?.addressId),
    quantity,
  })

  async function loadGoods() {
    if (!keepsChosenAddress) chosenAddress.value = undefined
    const goods = await goodsRequest.reload()
    if (!goods) return
    discardLoadedFreight()
    // The new record may lack the freight, or contain that for another address than the shown one.
    if (goods.id && shownAddress.value) loadFreight()
  }

  function chooseAddress(addressId: number, region: RegionNames) {
    chosenAddress.value = toShownAddress(addressId, region)
    loadFreight()
  }

  /** Takes over what the user has changed on the address page: they may have saved or deleted an address there. */
  function applyAddressChange(result?: AddressHandBack) {
    const isSaved = result?.fromSaveAddress === true
    keepsChosenAddress = isSaved
    chosenAddress.value = isSaved ? toShownAddress(result.newAddressId, result) : undefined
  }

  return { goodsRequest, loadGoods, shownAddress, isUndeliverable, freightText, chooseAddress, applyAddressChange }
}

const toShownAddress = (addressId: number, region: RegionNames): ShownAddress => ({
  addressId,
  regionText: formatRegion(region),
})
