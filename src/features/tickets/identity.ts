/** The rules for the names and identity numbers of people who sign up for a class. */

import type { CompanionConf } from '@/apis/records/classSignUp'
import type { Person } from '@/components/form/person/usePerson'
import { cleanResidentIdentity } from '@/components/form/text'
import { parseTime } from '@/utils/dates'

const IDENTITY_LENGTH = 18

/** Pass these to `usePerson` to create the form fields for the name and the identity number. */
export const ATTENDEE_FIELDS = {
  name: { label: '姓名', placeholder: '请输入姓名' },
  identity: {
    label: '身份证号',
    maxLength: IDENTITY_LENGTH,
    clean: cleanResidentIdentity,
    placeholder: '请输入您的身份证号',
  },
}

/** Somebody who takes part in a class: the user, or a child whom they bring. */
type Attendee = Person<'name' | 'identity'>

export const IDENTITY_MISMATCH_MESSAGE = '*身份证号与姓名不匹配，请重新填写'

export function isAttendeeComplete({ fields: { name, identity } }: Pick<Attendee, 'fields'>): boolean {
  // A number from the server may be shorter, such as that of a passport.
  const hasIdentity = identity.isFromServer || identity.value.length === IDENTITY_LENGTH
  return Boolean(name.value) && hasIdentity
}

/**
 * Call this before you send the form. Validates the name, and shows its error. The identity number was validated when
 * the user left its field. Validating it again would remove an error from the server, so this only looks for an error.
 */
export function validateAttendee({ fields, validateField }: Pick<Attendee, 'fields' | 'validateField'>): boolean {
  const isNameValid = validateField('name')
  return isNameValid && !fields.identity.error
}

/**
 * Returns the error for a child who is too young or too old for the class, or an empty string. Only the year of birth
 * counts. The identity number has to be valid. The server may send only one of the two ages. It then admits only
 * children of exactly this age.
 */
export function getAgeError(idNumber: string, { startAge, endAge }: CompanionConf, now: number): string {
  // The date of birth starts at the seventh digit: 110101199003071234 belongs to somebody born on 1990-03-07.
  const birthYear = Number(idNumber.slice(6, 10))
  const age = parseTime(now).getFullYear() - birthYear
  const minAge = parseAge(startAge) ?? parseAge(endAge)
  const maxAge = parseAge(endAge) ?? parseAge(startAge)
  if (minAge === undefined || maxAge === undefined) return ''
  if (age >= minAge && age <= maxAge) return ''
  const allowedAges = minAge === maxAge ? minAge : `${minAge}-${maxAge}`
  return `孩子年龄为${allowedAges}岁`
}

/** Reads an age limit. If there is none, the server sends an empty string or nothing. */
const parseAge = (age: CompanionConf['startAge']) => (typeof age === 'number' ? age : undefined)
