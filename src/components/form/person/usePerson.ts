import { computed, reactive } from 'vue'
import { maskIdCard, parseIdCard, validateIdCard } from '@/utils/identity'
import { maskAnyPhoneNumber } from '@/utils/phone'
import { getNameError, normalizeName } from '@/utils/legalName'
import { cleanAnyPhone, cleanIdentity, type Cleaner } from '../text'

export type PersonKey = 'phone' | 'name' | 'identity'

interface FieldConfig {
  label: string
  placeholder?: string
  maxLength?: number
  clean?: Cleaner
  /** The error for an empty field. Forms whose button is disabled until they are complete need none. */
  emptyError?: string
  /** A hint below the field. */
  note?: string
  /**
   * Whether the value comes from the server, so that the user can't change it. `prefill` sets this for each value that
   * it gets.
   */
  isFromServer?: boolean
}
interface PersonField extends FieldConfig {
  /** Always the complete value, never the masked one. */
  value: string
  error: string
}

export const INVALID_IDENTITY = '*身份证号码格式不正确'
const NAME_DEFAULTS = { label: '姓名' }
const IDENTITY_DEFAULTS = {
  label: '身份证号',
  maxLength: 18,
  clean: cleanIdentity,
  emptyError: INVALID_IDENTITY,
} satisfies FieldConfig

export const BUYER_FIELDS = {
  // The phone number is that of the user's account, so it can't be changed here.
  phone: { label: '本人手机号', emptyError: '*请输入本人电话号', isFromServer: true },
  name: { ...NAME_DEFAULTS, placeholder: '本人真实姓名', emptyError: '*请输入本人姓名' },
  identity: { ...IDENTITY_DEFAULTS, placeholder: '本人身份证号' },
}
export const COMPANION_FIELDS = {
  phone: {
    label: '同行人手机号',
    placeholder: '同行人手机号',
    emptyError: '*请输入同行人手机号',
    clean: cleanAnyPhone,
  },
  name: { ...NAME_DEFAULTS, placeholder: '同行人真实姓名', emptyError: '*请输入同行人姓名' },
  identity: { ...IDENTITY_DEFAULTS, placeholder: '同行人身份证号' },
}

const MASKS: Record<PersonKey, (value: string) => string> = {
  phone: maskAnyPhoneNumber,
  name: (name) => name,
  identity: maskIdCard,
}

/**
 * Each returns an error message if the value is invalid. Phone numbers have no validator, since some forms accept
 * foreign ones.
 */
const VALIDATORS: Partial<Record<PersonKey, (value: string) => string | undefined>> = {
  name(value) {
    const error = getNameError(value)
    return error && `*${error}`
  },
  identity: (value) => (validateIdCard(value) ? undefined : INVALID_IDENTITY),
}

export type Person<K extends PersonKey = PersonKey> = ReturnType<typeof usePerson<K>>

/**
 * The form fields for a person: phone, name and identity number. The form has only the fields for which `configs` has
 * an entry. `PersonFields` shows them.
 *
 *     const buyer = usePerson(BUYER_FIELDS)
 *     buyer.prefill({ phone: response.telephone, name: response.realName, identity: response.idCard })
 *     if (buyer.validate()) order({ name: buyer.fields.name.value, sex: buyer.identityDetails.value?.sex })
 */
export function usePerson<K extends PersonKey>(configs: Record<K, FieldConfig>) {
  const keys = Object.keys(configs) as K[]
  const fields = {} as Record<K, PersonField>
  for (const key of keys) fields[key] = reactive({ ...configs[key], value: '', error: '' })

  /** Fills in the values that the server knows. The other fields keep what the user has typed. */
  function prefill(knownValues: Partial<Record<K, string | null>>) {
    for (const key of keys) {
      const value = knownValues[key]
      if (value) Object.assign(fields[key], { value: String(value), isFromServer: true, error: '' })
    }
  }

  /** Sets the value of a field, and hides its error until the next validation. */
  function setValue(key: K, value: string) {
    Object.assign(fields[key], { value, error: '' })
  }

  /** Shows the field's error, if there is one. Before that, removes superfluous characters from a typed name. */
  function validateField(key: K): boolean {
    const field = fields[key]
    if (key === 'name' && !field.isFromServer) field.value = normalizeName(field.value)
    if (!field.value) {
      field.error = field.emptyError ?? ''
      return false
    }
    // A value from the server is accepted as it is.
    const error = field.isFromServer ? undefined : VALIDATORS[key]?.(field.value)
    field.error = error ?? ''
    return !error
  }

  /** Undefined if the form has no field for the identity number. */
  const identity = (fields as Partial<Record<PersonKey, PersonField>>).identity
  /** Sex and birth date, which are part of a mainland identity number. Undefined until the number is complete. */
  const identityDetails = computed(() => {
    if (!identity) return undefined
    // A number from the server is accepted even if its check character, the 18th, is wrong.
    const isReadable = identity.isFromServer ? /^\d{17}/.test(identity.value) : validateIdCard(identity.value)
    return isReadable ? parseIdCard(identity.value) : undefined
  })

  return {
    keys,
    fields,
    identityDetails,
    /** Whether the server knows a number from which sex and birth date can't be read, such as that of a passport. */
    hasUnreadableIdentity: () => Boolean(identity?.isFromServer && !identityDetails.value),
    /** Whether the user has typed anything that would be lost when the page closes. */
    hasInput: () => keys.some((key) => fields[key].value && !fields[key].isFromServer),
    prefill,
    setValue,
    validateField,
    /** Validates all fields, so that each invalid one shows its error. */
    validate: () => keys.map(validateField).every(Boolean),
    getMaskedValue: (key: K) => MASKS[key](fields[key].value),
  }
}
