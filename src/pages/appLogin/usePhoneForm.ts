import { computed, reactive, ref } from 'vue'
import { onHide, onShow, onUnload } from '@/navigation'
import { chosenCountry, forgetCountry } from '@/store/callingCode'

/** The phone number and the code under it: what is typed, and whether it can be sent. */
export function usePhoneForm() {
  const areaCode = ref('86')
  const telNumber = ref('')
  const codeNumber = ref('')
  /** In Singapore a password takes the code's place. */
  const byPassword = computed(() => areaCode.value === '65')
  const codeLength = computed(() => (byPassword.value ? 6 : 4))
  const phoneFits = computed(() => (areaCode.value === '86' ? /^1[1-9]\d{9}$/ : /^\d{4,15}$/).test(telNumber.value))

  onShow(() => {
    const chosen = chosenCountry()
    if (chosen) areaCode.value = String(chosen.countryCode)
  })
  onHide(forgetCountry)
  onUnload(forgetCountry)

  return reactive({
    areaCode,
    telNumber,
    codeNumber,
    byPassword,
    codeLength,
    phoneFits,
    maxLength: computed(() => (areaCode.value === '86' ? 11 : 15)),
    canLogin: computed(() => phoneFits.value && codeNumber.value.length === codeLength.value),
  })
}
export type PhoneForm = ReturnType<typeof usePhoneForm>
