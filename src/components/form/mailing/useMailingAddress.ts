import { computed, ref } from 'vue'

export type MailingAddress = ReturnType<typeof useMailingAddress>

/** The fields for the address to which the certificate of an exam is posted. `MailingRows` shows them. */
export function useMailingAddress() {
  const region = ref('')
  const street = ref('')
  const phone = ref('')

  const errors = computed(() => ({
    region: region.value ? '' : '区域不能为空',
    street: street.value ? '' : '详细地址不能为空',
    phone: phone.value ? '' : '请填写常用手机号',
  }))
  const areErrorsVisible = ref(false)
  const getError = (field: keyof typeof errors.value) =>
    areErrorsVisible.value && errors.value[field] ? `*${errors.value[field]}` : ''

  /** Shows an error at each empty field, and returns the first error, if there is one. */
  function validate(): string | undefined {
    areErrorsVisible.value = true
    return Object.values(errors.value).find(Boolean)
  }

  const toRequestFields = () => ({ address: region.value + street.value, defaultContactInfo: phone.value })
  const hasInput = () => Boolean(region.value || street.value || phone.value)
  return { region, street, phone, getError, hasInput, validate, toRequestFields }
}
