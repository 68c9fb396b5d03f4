import { computed, reactive, ref } from 'vue'
import { required } from '@/apis/http'
import { NO_ADDRESS, type DeliveryAddress } from '@/apis/records/shop'
import { deleteAddress, getAddress, getDefaultAddress, saveAddress } from '@/apis/shop'
import type { Region } from '@/components/region/regions'
import { regionText, type AddressHandBack } from '@/features/shop/addresses'
import { useAction, useCover } from '@/habits'
import { back, pageBelow, topPage, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { checkPhoneNumber } from '@/utils/phone'

export const DETAIL_LENGTH = { LEAST: 3, MOST: 50 }
/** The pages that wait for an address. Others below may offer a `chooseValue` for something else. */
const WAITING = ['pages/shoping/placeOrders/PlaceOrders', 'pages/shoping/shopDetail/ShopDetail']

/** One address: a new one, or the `saved` one to change or delete. */
export function useAddressForm(saved?: DeliveryAddress) {
  const page = usePage()
  const below = pageBelow(page)
  const cover = useCover()

  const { addressId = '', name = '', phone = '', address = '' } = saved ?? {}
  const { province = '', city = '', county = '', provinceCode, cityCode, countyCode } = saved ?? {}
  const form = reactive({ name, phone, province, city, county, address, provinceCode, cityCode, countyCode })
  const area = ref(regionText(form))
  const complete = computed(() => Boolean(form.name && form.phone && form.address && area.value))

  // A member's first address is offered as the default one, unless they have set the switch meanwhile.
  const offered = ref(Boolean(saved?.state))
  const switched = ref<boolean>()
  const isDefault = computed({ get: () => switched.value ?? offered.value, set: (on) => (switched.value = on) })
  if (!saved) {
    getDefaultAddress().then(
      (found) => (offered.value = !found),
      () => undefined,
    )
  }

  function setRegion({ names, provinceCode, cityCode, countyCode = '' }: Region) {
    const [province, city, county = ''] = names
    Object.assign(form, {
      province,
      city,
      county,
      provinceCode: Number(provinceCode),
      cityCode: Number(cityCode),
      countyCode,
    })
    area.value = names.join(' ')
  }

  async function finish(words: string, value: AddressHandBack) {
    toast(words)
    const chooseValue = below && WAITING.includes(below.path) && below.offers?.chooseValue
    if (typeof chooseValue === 'function') chooseValue(value)
    if (topPage.value === page) await back()
  }

  const save = useAction(async () => {
    const { length } = form.address
    if (!complete.value) return
    if (!checkPhoneNumber(form.phone).status) return toast('手机号码不正确')
    if (length < DETAIL_LENGTH.LEAST || length > DETAIL_LENGTH.MOST) return toast('详细地址不少于3个字，不大于50个字')
    const fields = { addressId, ...form, state: Number(isDefault.value) }
    const answer = required(await saveAddress(fields).finally(cover()))
    await finish('保存成功', { ...fields, newAddressId: answer.addressId, fromSaveAddress: true })
  })

  const remove = useAction(async () => {
    await deleteAddress({ addressId }).finally(cover())
    await finish('删除成功', { newAddressId: NO_ADDRESS })
  })

  return { form, area, isDefault, complete, setRegion, save, remove }
}

/** Not every answer repeats the id. */
export const loadAddress = async (id: string): Promise<DeliveryAddress> => ({
  ...required(await getAddress({ addressId: id })),
  addressId: Number(id),
})
