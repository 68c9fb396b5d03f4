import { computed, ref } from 'vue'

/** Where an exam's certificate is posted to. `MailingRows` draws it. */
export function useMailing() {
  const region = ref('')
  const street = ref('')
  const phone = ref('')

  const lacks = computed(() => ({
    region: region.value ? '' : '区域不能为空',
    street: street.value ? '' : '详细地址不能为空',
    phone: phone.value ? '' : '请填写常用手机号',
  }))
  const checked = ref(false)
  /** Stands under a row that was found empty, until it is filled in. */
  const tipOf = (row: keyof typeof lacks.value) => (checked.value && lacks.value[row] ? `*${lacks.value[row]}` : '')

  /** The words for the first thing that is missing. */
  function lack(): string | undefined {
    checked.value = true
    return Object.values(lacks.value).find(Boolean)
  }

  const fields = () => ({ address: region.value + street.value, defaultContactInfo: phone.value })
  const typed = () => Boolean(region.value || street.value || phone.value)
  return { region, street, phone, tipOf, typed, lack, fields }
}

export type Mailing = ReturnType<typeof useMailing>
