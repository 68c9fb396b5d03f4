import { computed, ref } from 'vue'
import { required } from '@/apis/http'
import { NO_ADDRESS, type AddressRow, type DeliveryAddress } from '@/apis/records/shop'
import { deleteAddress, getAddress, getAddressList, getDefaultAddress, saveAddress } from '@/apis/shop'
import type { Region } from '@/components/region/regions'
import { regionText, type AddressHandBack } from '@/features/shop/addresses'
import { earlyRows, newAmong, useCover, useDraft, useHandIn, useLeaving } from '@/habits'
import { back, pageBelow, topPage, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { listOf } from '@/utils/lists'
import { checkPhoneNumber } from '@/utils/phone'
import { lettersIn, sameWords } from '@/utils/text'

export const DETAIL_LENGTH = { LEAST: 3, MOST: 50 }
/** The pages that wait for an address. Others below may offer a `chooseValue` for something else. */
const WAITING = ['pages/shoping/placeOrders/PlaceOrders', 'pages/shoping/shopDetail/ShopDetail']

type Fields = Omit<DeliveryAddress, 'addressId'>

const addressRows = async () => listOf(await getAddressList())
/** The rows of the address book write region and street as one, and may hide a part of the phone number. */
const isRowOf = ({ name, address = '' }: AddressRow, fields: Fields) =>
  sameWords(name, fields.name) && lettersIn(address).endsWith(lettersIn(fields.address ?? ''))

/** How the server's records tell whether an address was saved, and under which id. */
function changeOf({ addressId }: DeliveryAddress) {
  return {
    single: true,
    idOf: (): number | undefined => addressId,
    async arrived(fields: Fields) {
      const now = required(await getAddress({ addressId }))
      return (Object.keys(fields) as Array<keyof Fields>).every(
        (key) => String(now[key] || '') === String(fields[key] || ''),
      )
    },
  }
}
function additionToBook() {
  /** Found in the address book after a lost answer: what is corrected now changes this one, and adds no second one. */
  let added: number | undefined
  const { shown, look } = earlyRows(addressRows)
  void look()
  const records = newAmong<Fields, AddressRow>({
    shown,
    fetch: addressRows,
    key: ({ id }) => id,
    is: isRowOf,
    found({ id }) {
      added = id
    },
  })
  return { idOf: () => added, ...records }
}

/** One address: a new one, or the `saved` one to change or delete. */
export function useAddressForm(saved?: DeliveryAddress) {
  const page = usePage()
  const below = pageBelow(page)
  const cover = useCover()

  const { addressId = '', name = '', phone = '', address = '' } = saved ?? {}
  const { province = '', city = '', county = '', provinceCode, cityCode, countyCode } = saved ?? {}
  const opened = { name, phone, province, city, county, address, provinceCode, cityCode, countyCode }
  // A new one waits on the phone until it is saved, all but its phone number.
  const { value: form, clear } = useDraft(
    () => (saved ? undefined : 'address'),
    () => ({ ...opened }),
    { omits: ['phone'] },
  )
  const area = ref(regionText(form.value))
  const complete = computed(() => Boolean(form.value.name && form.value.phone && form.value.address && area.value))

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
    const [province, city = '', county = ''] = names
    Object.assign(form.value, {
      province,
      city,
      county,
      provinceCode: Number(provinceCode),
      cityCode: cityCode ? Number(cityCode) : '',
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

  const { idOf, ...records } = saved ? changeOf(saved) : additionToBook()
  const send = useHandIn({
    verb: '保存',
    async send(fields: Fields, signal) {
      const answer = await saveAddress({ addressId: idOf() ?? '', ...fields }, { signal })
      return required(answer).addressId
    },
    ...records,
    remains: (fields) => fields,
    done(fields, answer) {
      clear()
      return finish('保存成功', {
        ...fields,
        newAddressId: answer ?? idOf() ?? NO_ADDRESS,
        fromSaveAddress: true,
      })
    },
  })
  async function save() {
    const { length } = form.value.address
    if (!complete.value) return
    if (!checkPhoneNumber(form.value.phone).status) return toast('手机号码不正确')
    if (length < DETAIL_LENGTH.LEAST || length > DETAIL_LENGTH.MOST) return toast('详细地址不少于3个字，不大于50个字')
    const uncover = cover()
    await send({ ...form.value, state: Number(isDefault.value) }).finally(uncover)
  }

  const erase = useHandIn({
    verb: '删除',
    single: true,
    send: (_: void, signal) => deleteAddress({ addressId }, { signal }),
    arrived: async () => !(await addressRows()).some(({ id }) => String(id) === String(addressId)),
    done: () => finish('删除成功', { newAddressId: NO_ADDRESS }),
  })
  const remove = () => erase().finally(cover())

  const isChanged = () => switched.value !== undefined || JSON.stringify(form.value) !== JSON.stringify(opened)
  useLeaving({
    loses: () => (saved ? isChanged() && '修改的内容不会保留' : form.value.phone && '手机号码不会保留'),
  })

  return { form, area, isDefault, complete, setRegion, save, remove, removing: erase.running }
}

/** Not every answer repeats the id. */
export const loadAddress = async (id: string): Promise<DeliveryAddress> => ({
  ...required(await getAddress({ addressId: id })),
  addressId: Number(id),
})
