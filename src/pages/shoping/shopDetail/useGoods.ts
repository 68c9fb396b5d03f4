import { computed, shallowRef } from 'vue'
import { required } from '@/apis/http'
import { NO_ADDRESS, type GoodsDetailRecord, type GoodsFreight, type Place } from '@/apis/records/shop'
import { getGoodsExpressTemplate, getGoodsInfo } from '@/apis/shop'
import { regionText, type AddressHandBack } from '@/features/shop/addresses'
import { freightText } from '@/features/shop/amounts'
import { useRecord } from '@/habits'

interface Destination {
  id: number
  region: string
}
const destinationOf = (id: number, place: Place): Destination => ({ id, region: regionText(place) })

/** The goods, the address that they would go to, and what sending them there costs. */
export function useGoods(goodsId: string, count: () => number) {
  /** The server's choice holds at each load, until the address page has saved an address. */
  let keepsAddress = false
  const picked = shallowRef<Destination>()

  const record = useRecord<GoodsDetailRecord>(
    async () => (goodsId ? getGoodsInfo({ addressId: keepsAddress ? picked.value?.id : undefined, goodsId }) : {}),
    { now: false },
  )
  const destination = computed(() => {
    const offered = record.data.value?.addressPojo
    return (
      picked.value ??
      (offered && offered.addressId !== NO_ADDRESS ? destinationOf(offered.addressId, offered) : undefined)
    )
  })

  const quote = useRecord(
    async () => {
      const addressId = destination.value!.id
      return { addressId, ...required(await getGoodsExpressTemplate({ goodsId, goodsNum: count(), addressId })) }
    },
    { now: false },
  )
  /** Only what is known of the address in use: another one's freight is never shown for it. */
  const delivery = computed((): GoodsFreight | undefined => {
    const id = destination.value?.id
    const known = [quote.data.value, { ...record.data.value, addressId: record.data.value?.addressPojo?.addressId }]
    return id === undefined ? undefined : known.find((one) => one?.addressId === id)
  })

  async function load() {
    if (!keepsAddress) picked.value = undefined
    const found = await record.reload()
    if (!found) return
    quote.forget()
    if (found.id && destination.value) void quote.reload()
  }

  return {
    record,
    destination,
    load,
    unreachable: computed(() => delivery.value !== undefined && !delivery.value.isDelivery),
    /** Nothing while there is no freight to tell. */
    freight: computed(() => {
      const { isDelivery, deliveryCosts } = delivery.value ?? {}
      return isDelivery && deliveryCosts !== undefined ? freightText(deliveryCosts) : ''
    }),
    pick(id: number, place: Place) {
      picked.value = destinationOf(id, place)
      void quote.reload()
    },
    takeHandBack(value?: AddressHandBack) {
      keepsAddress = Boolean(value?.fromSaveAddress)
      picked.value = value?.fromSaveAddress && destinationOf(value.newAddressId, value)
    },
  }
}
