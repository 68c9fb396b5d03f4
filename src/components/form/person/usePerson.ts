import { computed, reactive } from 'vue'
import { identityCardDesensitization, identityFormat, validateIdCard } from '@/utils/identity'
import { smartMaskPhone } from '@/utils/phone'
import { faultOfName, tidyName } from '@/utils/legalName'
import { cleanAnyPhone, cleanIdentity, type Cleaner } from '../text'

export type PersonKey = 'phone' | 'name' | 'identity'
interface FieldRule {
  label: string
  placeholder?: string
  max?: number
  clean?: Cleaner
  /** The tip for an empty field; without one, an empty field fails in silence. */
  missing?: string
  note?: string
  /** Never typed: it can only be known. */
  locked?: boolean
}
interface PersonField extends FieldRule {
  /** Always the whole value, never the masked one. */
  value: string
  tip: string
}

export const BAD_IDENTITY = '*身份证号码格式不正确'
const NAME = { label: '姓名' }
const IDENTITY = { label: '身份证号', max: 18, clean: cleanIdentity, missing: BAD_IDENTITY }

export const BUYER = {
  phone: { label: '本人手机号', missing: '*请输入本人电话号', locked: true },
  name: { ...NAME, placeholder: '本人真实姓名', missing: '*请输入本人姓名' },
  identity: { ...IDENTITY, placeholder: '本人身份证号' },
}
export const COMPANION = {
  phone: { label: '同行人手机号', placeholder: '同行人手机号', missing: '*请输入同行人手机号', clean: cleanAnyPhone },
  name: { ...NAME, placeholder: '同行人真实姓名', missing: '*请输入同行人姓名' },
  identity: { ...IDENTITY, placeholder: '同行人身份证号' },
}

const MASKS: Record<PersonKey, (value: string) => string> = {
  phone: smartMaskPhone,
  name: (name) => name,
  identity: identityCardDesensitization,
}

const FAULTS: Partial<Record<PersonKey, (value: string) => string | undefined>> = {
  name(value) {
    const fault = faultOfName(value)
    return fault && `*${fault}`
  },
  identity: (value) => (validateIdCard(value) ? undefined : BAD_IDENTITY),
}

/**
 * Phone, name and identity number of one person, or those of them that the rules name. `PersonFields` draws them.
 *
 *     const buyer = usePerson(BUYER)
 *     buyer.know({ phone: reply.telephone, name: reply.realName, identity: reply.idCard })
 *     if (buyer.check()) order({ name: buyer.fields.name.value, sex: buyer.holder.value?.sex })
 */
export function usePerson<K extends PersonKey>(rules: Record<K, FieldRule>) {
  const keys = Object.keys(rules) as K[]
  const fields = Object.fromEntries(
    keys.map((key) => [key, reactive<PersonField>({ ...rules[key], value: '', tip: '' })]),
  ) as Record<K, PersonField>

  /** Fills and locks what the server knows; the rest stays as typed. */
  function know(known: Partial<Record<K, string | null>>) {
    for (const key of keys) {
      const value = known[key]
      if (value) Object.assign(fields[key], { value: String(value), locked: true, tip: '' })
    }
  }

  /** Typing hides the field's tip until the next check. */
  function enter(key: K, value: string) {
    Object.assign(fields[key], { value, tip: '' })
  }

  function checkField(key: K): boolean {
    const field = fields[key]
    if (key === 'name' && !field.locked) field.value = tidyName(field.value)
    const fault = field.locked ? undefined : FAULTS[key]?.(field.value)
    field.tip = (field.value ? fault : field.missing) ?? ''
    return Boolean(field.value) && !fault
  }

  const { identity }: Partial<Record<PersonKey, PersonField>> = fields
  /** Sex and birth date, as soon as the identity number tells them. */
  const holder = computed(() => {
    const readable = identity && (identity.locked ? /^\d{17}/.test(identity.value) : validateIdCard(identity.value))
    return readable ? identityFormat(identity.value) : undefined
  })

  return {
    keys,
    fields,
    holder,
    /** The number is known and tells neither, such as a passport's: its holder has to say them. */
    tellsNothing: () => Boolean(identity?.locked && !holder.value),
    /** Something stands there that only the member knows. */
    typed: () => keys.some((key) => fields[key].value && !fields[key].locked),
    know,
    enter,
    checkField,
    /** Shows the tips of all fields that fail, not only of the first. */
    check: () => keys.map(checkField).every(Boolean),
    masked: (key: K) => MASKS[key](fields[key].value),
  }
}

export type Person<K extends PersonKey = PersonKey> = ReturnType<typeof usePerson<K>>
