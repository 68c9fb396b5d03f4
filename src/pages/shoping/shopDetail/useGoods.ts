import { computed, shallowRef } from 'vue'
import { requireData } from '@/apis/http'
import { NO_ADDRESS_ID, type GoodsDetailRecord, type GoodsFreight, type RegionNames } from '@/apis/records/shop'
import { getGoodsExpressTemplate, getGoodsInfo } from '@/apis/shop'
import { formatRegion, type AddressHandBack } from '@/features/shop/addresses'
import { formatFreight } from '@/features/shop/amounts'
import { useRequest } from '@/composables'

interface Destination {
  /** Id of the address. */
  id: number
  region: string
}

/** The goods, the address for their delivery, and what the delivery costs. */
export function useGoods(goodsId: string, getCount: () => number) {
  /** The address that the user has chosen. Without it, the server suggests one. */
  const chosenDestination = shallowRef<Destination>()
  /** An address that the user has just saved stays chosen when the goods are loaded again. Others are forgotten then. */
  let keepsDestination = false

  const goodsRequest = useRequest<GoodsDetailRecord>(
    async () => {
      if (!goodsId) return {}
      return getGoodsInfo({ addressId: keepsDestination ? chosenDestination.value?.id : undefined, goodsId })
    },
    { immediate: false },
  )
  const destination = computed(() => {
    if (chosenDestination.value) return chosenDestination.value
    const suggested = goodsRequest.data.value?.addressPojo
    if (!suggested || suggested.addressId === NO_ADDRESS_ID) return undefined
    return toDestination(suggested.addressId, suggested)
  })

  /** The freight for the chosen quantity. */
  const freightRequest = useRequest(
    async () => {
      const addressId = destination.value!.id
      const freight = await getGoodsExpressTemplate({ goodsId, goodsNum: getCount(), addressId })
      return { addressId, ...requireData(freight) }
    },
    { immediate: false },
  )
  /** The record of the goods contains a freight as well. Each is valid only for the address that it was loaded for. */
  const freight = computed((): GoodsFreight | undefined => {
    const addressId = destination.value?.id
    if (addressId === undefined) return undefined
    if (freightRequest.data.value?.addressId === addressId) return freightRequest.data.value
    return goodsRequest.data.value?.addressPojo?.addressId === addressId ? goodsRequest.data.value : undefined
  })

  async function load() {
    if (!keepsDestination) chosenDestination.value = undefined
    const goods = await goodsRequest.reload()
    if (!goods) return
    freightRequest.reset()
    if (goods.id && destination.value) void freightRequest.reload()
  }

  return {
    goodsRequest,
    destination,
    load,
    isUndeliverable: computed(() => freight.value !== undefined && !freight.value.isDelivery),
    /** Empty as long as the freight isn't known. */
    freight: computed(() => {
      const { isDelivery, deliveryCosts } = freight.value ?? {}
      return isDelivery && deliveryCosts !== undefined ? formatFreight(deliveryCosts) : ''
    }),
    chooseAddress(id: number, place: RegionNames) {
      chosenDestination.value = toDestination(id, place)
      void freightRequest.reload()
    },
    /** Takes over what the user has done on the address page. */
    applyAddressChange(value?: AddressHandBack) {
      keepsDestination = Boolean(value?.fromSaveAddress)
      chosenDestination.value = value?.fromSaveAddress && toDestination(value.newAddressId, value)
    },
  }
}

const toDestination = (id: number, place: RegionNames): Destination => ({ id, region: formatRegion(place) })
