import { ref } from 'vue'

/** Where an exam's certificate is posted to. `MailingRows` draws it. */
export function useMailing() {
  const region = ref('')
  const street = ref('')
  const phone = ref('')

  /** The words for the first thing that is missing. */
  function lack(): string | undefined {
    if (!region.value) return '区域不能为空'
    if (!street.value) return '详细地址不能为空'
    return phone.value ? undefined : '请填写常用手机号'
  }

  const fields = () => ({ address: region.value + street.value, defaultContactInfo: phone.value })
  const typed = () => Boolean(region.value || street.value || phone.value)
  return { region, street, phone, typed, lack, fields }
}

export type Mailing = ReturnType<typeof useMailing>
