import { computed, ref } from 'vue'
import type { DeliveryAddress } from '@/apis/records/shop'
import type { Region } from '@/components/region/regions'
import { useDraft, useLeaveGuard, useLoadingOverlay } from '@/composables'
import { formatRegion } from '@/features/shop/addresses'
import { toast } from '@/platform/feedback'
import { checkPhoneNumber } from '@/utils/phone'
import { useAddressSubmission } from './useAddressSubmission'
import { useDefaultSwitch } from './useDefaultSwitch'

/** The number of characters in the street and number. */
export const STREET_LENGTH = { MIN: 3, MAX: 50 }

/** The form for a new address, or for `savedAddress`. */
export function useAddressForm(savedAddress?: DeliveryAddress) {
  const showLoadingOverlay = useLoadingOverlay()
  const initialFields = toFormFields(savedAddress)

  // A new address is stored on the phone while the user enters it, except for the phone number.
  const { content: form, clear: clearDraft } = useDraft(
    () => (savedAddress ? undefined : 'address'),
    () => ({ ...initialFields }),
    { unstoredFields: ['phone'] },
  )
  const regionText = ref(formatRegion(form.value))
  const isComplete = computed(() => {
    const { name, phone, address } = form.value
    return Boolean(name && phone && address && regionText.value)
  })
  const { isDefault, wasSwitched } = useDefaultSwitch(savedAddress)
  const { submitAddress, submitDeletion } = useAddressSubmission(savedAddress, clearDraft)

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
    regionText.value = names.join(' ')
  }

  async function save() {
    if (!isComplete.value) return
    const { phone, address } = form.value
    if (!checkPhoneNumber(phone).status) return toast('手机号码不正确')
    const hasValidLength = address.length >= STREET_LENGTH.MIN && address.length <= STREET_LENGTH.MAX
    if (!hasValidLength) return toast('详细地址不少于3个字，不大于50个字')
    const hideLoadingOverlay = showLoadingOverlay()
    await submitAddress({ ...form.value, state: isDefault.value ? 1 : 0 }).finally(hideLoadingOverlay)
  }
  const remove = () => submitDeletion().finally(showLoadingOverlay())

  useLeaveGuard({
    getLossWarning() {
      if (!savedAddress) return form.value.phone ? '手机号码不会保留' : undefined
      const isChanged = wasSwitched.value || JSON.stringify(form.value) !== JSON.stringify(initialFields)
      return isChanged ? '修改的内容不会保留' : undefined
    },
  })

  return { form, regionText, isDefault, isComplete, setRegion, save, remove, isRemoving: submitDeletion.isRunning }
}

function toFormFields(savedAddress: DeliveryAddress | undefined) {
  const { name = '', phone = '', address = '', province = '', city = '', county = '' } = savedAddress ?? {}
  const { provinceCode, cityCode, countyCode } = savedAddress ?? {}
  return { name, phone, province, city, county, address, provinceCode, cityCode, countyCode }
}
