import { computed, ref } from 'vue'
import { requireData } from '@/apis/http'
import { NO_ADDRESS_ID, type AddressRow, type DeliveryAddress } from '@/apis/records/shop'
import { deleteAddress, getAddress, getAddressList, getDefaultAddress, saveAddress } from '@/apis/shop'
import type { Region } from '@/components/region/regions'
import { formatRegion, type AddressHandBack } from '@/features/shop/addresses'
import {
  type ReceiptCheck,
  useRowPrefetch,
  detectNewRow,
  useLoadingOverlay,
  useDraft,
  useSubmission,
  useLeaveGuard,
} from '@/composables'
import { back, getPageBelow, topPage, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { toList } from '@/utils/lists'
import { checkPhoneNumber } from '@/utils/phone'
import { keepLettersAndDigits, isSameText } from '@/utils/text'

export const DETAIL_LENGTH = { MIN: 3, MAX: 50 }

/** The pages that need an address. Other pages may have a `chooseValue` for something else. */
const PAGES_WITH_ADDRESS = ['pages/shoping/placeOrders/PlaceOrders', 'pages/shoping/shopDetail/ShopDetail']

type AddressFields = Omit<DeliveryAddress, 'addressId'>

/** The form for a new address, or for the `saved` one. */
export function useAddressForm(saved?: DeliveryAddress) {
  const page = usePage()
  const openerPage = getPageBelow(page)
  const showLoadingOverlay = useLoadingOverlay()

  const { addressId = '', name = '', phone = '', address = '' } = saved ?? {}
  const { province = '', city = '', county = '', provinceCode, cityCode, countyCode } = saved ?? {}
  const initialFields = { name, phone, province, city, county, address, provinceCode, cityCode, countyCode }
  // The draft of a new address is stored on the phone, except for its phone number.
  const { value: form, clear } = useDraft(
    () => (saved ? undefined : 'address'),
    () => ({ ...initialFields }),
    { unstoredFields: ['phone'] },
  )
  const area = ref(formatRegion(form.value))
  const isComplete = computed(() => Boolean(form.value.name && form.value.phone && form.value.address && area.value))

  // The switch is on for the user's first address, unless the user has changed it.
  const isDefaultSuggested = ref(Boolean(saved?.state))
  const isDefaultChosen = ref<boolean>()
  const isDefault = computed({
    get: () => isDefaultChosen.value ?? isDefaultSuggested.value,
    set(isOn) {
      isDefaultChosen.value = isOn
    },
  })
  if (!saved) void suggestDefault()

  async function suggestDefault() {
    try {
      const defaultAddress = await getDefaultAddress()
      isDefaultSuggested.value = !defaultAddress
    } catch {
      // Then the switch stays off.
    }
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

  /** Passes the result to the page that needs the address, and closes this one. */
  async function finish(message: string, result: AddressHandBack) {
    toast(message)
    const needsAddress = openerPage !== undefined && PAGES_WITH_ADDRESS.includes(openerPage.path)
    const chooseValue = needsAddress && openerPage.exposed?.chooseValue
    if (typeof chooseValue === 'function') chooseValue(result)
    if (topPage.value === page) await back()
  }

  const { getId, receiptCheck } = saved ? detectChange(saved) : detectNewAddress()
  const submit = useSubmission({
    verb: '保存',
    async send(fields: AddressFields, signal) {
      const response = await saveAddress({ addressId: getId() ?? '', ...fields }, { signal })
      return requireData(response).addressId
    },
    receiptCheck,
    isUnique: saved !== undefined,
    getUnsentPart: (fields) => fields,
    onSuccess(fields, newId) {
      clear()
      return finish('保存成功', {
        ...fields,
        newAddressId: newId ?? getId() ?? NO_ADDRESS_ID,
        fromSaveAddress: true,
      })
    },
  })
  async function save() {
    const { length } = form.value.address
    if (!isComplete.value) return
    if (!checkPhoneNumber(form.value.phone).status) return toast('手机号码不正确')
    if (length < DETAIL_LENGTH.MIN || length > DETAIL_LENGTH.MAX) return toast('详细地址不少于3个字，不大于50个字')
    const hideLoadingOverlay = showLoadingOverlay()
    await submit({ ...form.value, state: Number(isDefault.value) }).finally(hideLoadingOverlay)
  }

  const submitDeletion = useSubmission({
    verb: '删除',
    isUnique: true,
    send: (_: void, signal) => deleteAddress({ addressId }, { signal }),
    receiptCheck: {
      async wasReceived() {
        const rows = await loadAddressBook()
        return !rows.some(({ id }) => String(id) === String(addressId))
      },
    },
    onSuccess: () => finish('删除成功', { newAddressId: NO_ADDRESS_ID }),
  })
  const remove = () => submitDeletion().finally(showLoadingOverlay())

  useLeaveGuard({
    getLossWarning() {
      // A new address is stored as a draft.
      if (!saved) return form.value.phone && '手机号码不会保留'
      const isChanged =
        isDefaultChosen.value !== undefined || JSON.stringify(form.value) !== JSON.stringify(initialFields)
      return isChanged && '修改的内容不会保留'
    },
  })

  return { form, area, isDefault, isComplete, setRegion, save, remove, removing: submitDeletion.isRunning }
}

export async function loadAddress(id: string): Promise<DeliveryAddress> {
  const address = requireData(await getAddress({ addressId: id }))
  return { ...address, addressId: Number(id) } // The response doesn't always contain the id.
}

interface SavedAddressCheck {
  /** Returns the id of the address, once the server has it. */
  getId(): number | undefined
  receiptCheck: ReceiptCheck<AddressFields, string[]>
}

/** Finds out whether a saved address was changed. */
function detectChange({ addressId }: DeliveryAddress): SavedAddressCheck {
  return {
    getId: () => addressId,
    receiptCheck: {
      async wasReceived(fields) {
        const current = requireData(await getAddress({ addressId }))
        const names = Object.keys(fields) as Array<keyof AddressFields>
        return names.every((name) => String(current[name] || '') === String(fields[name] || ''))
      },
    },
  }
}

/**
 * Finds out whether a new address was added. If so, `getId` returns its id. So if the user then corrects the address and saves
 * it again, that doesn't add a second one.
 */
function detectNewAddress(): SavedAddressCheck {
  let addedId: number | undefined
  const { getRowsBefore, prefetch } = useRowPrefetch(loadAddressBook)
  void prefetch()
  const receiptCheck = detectNewRow<AddressFields, AddressRow>({
    getRowsBefore,
    fetchRows: loadAddressBook,
    key: ({ id }) => id,
    matches: isSameAddress,
    onFound({ id }) {
      addedId = id
    },
  })
  return { getId: () => addedId, receiptCheck }
}

const loadAddressBook = async () => toList(await getAddressList())

/** In the address book, `address` also contains the region, and some digits of the phone number may be hidden. */
const isSameAddress = ({ name, address = '' }: AddressRow, fields: AddressFields) =>
  isSameText(name, fields.name) && keepLettersAndDigits(address).endsWith(keepLettersAndDigits(fields.address ?? ''))
