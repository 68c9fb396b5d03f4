import { computed, ref } from 'vue'
import type { DeliveryAddress } from '@/apis/records/shopAddresses'
import type { Region } from '@/components/region/regions'
import { useDraft, useLeaveGuard, useLoadingOverlay } from '@/composables'
import { formatRegion } from '@/features/shop/addresses'
import { toast } from '@/platform/feedback'
import { checkPhoneNumber } from '@/utils/phone'
import { useAddressSubmission } from './useAddressSubmission'
import { useDefaultSwitch } from './useDefaultSwitch'

/** How many characters the field `address` may have. It contains the street and the house number. */
export const ADDRESS_LENGTH = { MIN: 3, MAX: 50 }

/** The form for a new address, or for `savedAddress`. */
export function useAddressForm(savedAddress?: DeliveryAddress) {
  const showLoadingOverlay = useLoadingOverlay()
  const initialFields = toFormFields(savedAddress)

  const { content: form, clear: clearDraft } = useDraft(
    () => (savedAddress ? undefined : 'address'), // Only a new address has a draft. Without a key, nothing is stored.
    () => ({ ...initialFields }),
    { unstoredFields: ['phone'] }, // Drafts must not contain private data.
  )
  const regionText = ref(formatRegion(form.value))
  const isComplete = computed(() => {
    const { name, phone, address } = form.value
    return Boolean(name && phone && address && regionText.value)
  })
  const { isDefault, wasSwitched: wasDefaultSwitched } = useDefaultSwitch(savedAddress)
  const submitAddress = useAddressSubmission(savedAddress, clearDraft)

  function setRegion({ names, provinceCode, cityCode, countyCode = '' }: Region) {
    const [province, city = '', county = ''] = names
    Object.assign(form.value, {
      province,
      city,
      county,
      // The server expects numbers for the province and the city, but takes the code of the county as it is.
      provinceCode: Number(provinceCode),
      cityCode: cityCode ? Number(cityCode) : '',
      countyCode,
    })
    regionText.value = names.join(' ') // Only a region that was just picked is shown with spaces.
  }

  async function save() {
    if (!isComplete.value) return
    const { phone, address } = form.value
    const { status: isPhoneValid } = checkPhoneNumber(phone)
    if (!isPhoneValid) return toast('手机号码不正确')
    const { MIN, MAX } = ADDRESS_LENGTH
    const hasValidLength = address.length >= MIN && address.length <= MAX
    if (!hasValidLength) return toast(`详细地址不少于${MIN}个字，不大于${MAX}个字`)

    const hideLoadingOverlay = showLoadingOverlay()
    const state = isDefault.value ? 1 : 0 // The server calls this field `state`.
    await submitAddress({ ...form.value, state }).finally(hideLoadingOverlay)
  }

  useLeaveGuard({
    getLossWarning() {
      if (!savedAddress) {
        // The draft keeps everything else.
        return form.value.phone ? '手机号码不会保留' : undefined
      }
      const isChanged = wasDefaultSwitched.value || JSON.stringify(form.value) !== JSON.stringify(initialFields)
      return isChanged ? '修改的内容不会保留' : undefined
    },
  })

  return { form, regionText, isDefault, isComplete, setRegion, save }
}

/** Returns only the fields that the form edits. */
const toFormFields = (savedAddress?: DeliveryAddress) => ({
  name: savedAddress?.name ?? '',
  phone: savedAddress?.phone ?? '',
  province: savedAddress?.province ?? '',
  city: savedAddress?.city ?? '',
  county: savedAddress?.county ?? '',
  address: savedAddress?.address ?? '',
  provinceCode: savedAddress?.provinceCode,
  cityCode: savedAddress?.cityCode,
  countyCode: savedAddress?.countyCode,
})
