import { computed, reactive } from 'vue'
import { identityCardDesensitization, identityFormat, validateIdCard } from '@/utils/identity'
import { smartMaskPhone } from '@/utils/phone'
import { getNameError, normalizeName } from '@/utils/legalName'
import { cleanAnyPhone, cleanIdentity, type Cleaner } from '../text'

export type PersonKey = 'phone' | 'name' | 'identity'

interface FieldRule {
  label: string
  placeholder?: string
  max?: number
  clean?: Cleaner
  /** The error for an empty field. Without it an empty field is invalid too, but shows no error. */
  emptyError?: string
  note?: string
  /** The user can't type here, even if the server doesn't know the value. */
  locked?: boolean
}
interface PersonField extends FieldRule {
  /** Always the complete value, never the masked one. */
  value: string
  error: string
}

export const INVALID_IDENTITY = '*身份证号码格式不正确'
const NAME = { label: '姓名' }
const IDENTITY = { label: '身份证号', max: 18, clean: cleanIdentity, emptyError: INVALID_IDENTITY }

export const BUYER_FIELDS = {
  phone: { label: '本人手机号', emptyError: '*请输入本人电话号', locked: true },
  name: { ...NAME, placeholder: '本人真实姓名', emptyError: '*请输入本人姓名' },
  identity: { ...IDENTITY, placeholder: '本人身份证号' },
}
export const COMPANION_FIELDS = {
  phone: {
    label: '同行人手机号',
    placeholder: '同行人手机号',
    emptyError: '*请输入同行人手机号',
    clean: cleanAnyPhone,
  },
  name: { ...NAME, placeholder: '同行人真实姓名', emptyError: '*请输入同行人姓名' },
  identity: { ...IDENTITY, placeholder: '同行人身份证号' },
}

const MASKS: Record<PersonKey, (value: string) => string> = {
  phone: smartMaskPhone,
  name: (name) => name,
  identity: identityCardDesensitization,
}

const VALIDATORS: Partial<Record<PersonKey, (value: string) => string | undefined>> = {
  name(value) {
    const error = getNameError(value)
    return error && `*${error}`
  },
  identity: (value) => (validateIdCard(value) ? undefined : INVALID_IDENTITY),
}

export type Person<K extends PersonKey = PersonKey> = ReturnType<typeof usePerson<K>>

/**
 * The form fields for a person: phone, name and identity number. The form has only the fields that `rules` contains.
 * `PersonFields` shows them.
 *
 *     const buyer = usePerson(BUYER_FIELDS)
 *     buyer.prefill({ phone: response.telephone, name: response.realName, identity: response.idCard })
 *     if (buyer.validate()) order({ name: buyer.fields.name.value, sex: buyer.identityDetails.value?.sex })
 */
export function usePerson<K extends PersonKey>(rules: Record<K, FieldRule>) {
  const keys = Object.keys(rules) as K[]
  const fields = Object.fromEntries(
    keys.map((key) => [key, reactive<PersonField>({ ...rules[key], value: '', error: '' })]),
  ) as Record<K, PersonField>

  /** Fills in the values that the server knows, and locks their fields. The others keep what the user has typed. */
  function prefill(knownValues: Partial<Record<K, string | null>>) {
    for (const key of keys) {
      const value = knownValues[key]
      if (value) Object.assign(fields[key], { value: String(value), locked: true, error: '' })
    }
  }

  /** Also hides the field's error until the next validation. */
  function setValue(key: K, value: string) {
    Object.assign(fields[key], { value, error: '' })
  }

  function validateField(key: K): boolean {
    const field = fields[key]
    if (key === 'name' && !field.locked) field.value = normalizeName(field.value)
    const valueError = field.locked ? undefined : VALIDATORS[key]?.(field.value)
    field.error = (field.value ? valueError : field.emptyError) ?? ''
    return Boolean(field.value) && !valueError
  }

  const { identity }: Partial<Record<PersonKey, PersonField>> = fields
  /** Sex and birth date, which are part of a mainland identity number. Undefined until the number is complete. */
  const identityDetails = computed(() => {
    if (!identity) return undefined
    // A number from the server is read even if its check character is wrong.
    const isReadable = identity.locked ? /^\d{17}/.test(identity.value) : validateIdCard(identity.value)
    return isReadable ? identityFormat(identity.value) : undefined
  })

  return {
    keys,
    fields,
    identityDetails,
    /** The server knows the number, but sex and birth date can't be read from it. This is so with passports. */
    hasUnreadableIdentity: () => Boolean(identity?.locked && !identityDetails.value),
    /** Whether the user has typed anything that would be lost when the page closes. */
    hasInput: () => keys.some((key) => fields[key].value && !fields[key].locked),
    prefill,
    setValue,
    validateField,
    /** Validates all fields, so that each invalid one shows its error. */
    validate: () => keys.map(validateField).every(Boolean),
    getMaskedValue: (key: K) => MASKS[key](fields[key].value),
  }
}
