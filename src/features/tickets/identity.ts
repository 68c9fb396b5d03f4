import type { CompanionConf } from '@/apis/records/tickets'
import type { Person } from '@/components/form/person/usePerson'
import { cleanResidentIdentity } from '@/components/form/text'
import { parseTime } from '@/utils/dates'

/** The rules for the names and identity numbers of people who sign up for a class. */

const IDENTITY_LENGTH = 18

/** Pass these to `usePerson` to create the form fields for the name and the identity number. */
export const LEGAL_PERSON_FIELDS = {
  name: { label: '姓名', placeholder: '请输入姓名' },
  identity: {
    label: '身份证号',
    maxLength: IDENTITY_LENGTH,
    clean: cleanResidentIdentity,
    placeholder: '请输入您的身份证号',
  },
}

type LegalPerson = Person<'name' | 'identity'>

export const IDENTITY_MISMATCH = '*身份证号与姓名不匹配，请重新填写'

export function isPersonComplete({ fields: { name, identity } }: Pick<LegalPerson, 'fields'>): boolean {
  // The server may know the user by a shorter number, such as that of a passport.
  const hasIdentity = identity.locked || identity.value.length === IDENTITY_LENGTH
  return Boolean(name.value) && hasIdentity
}

/**
 * To be called before the form is sent. Validates the name, because the user may not have left its field yet, and shows its error.
 * The identity number may have an error from earlier.
 */
export function hasPersonError({ fields, validateField }: Pick<LegalPerson, 'fields' | 'validateField'>): boolean {
  const isNameValid = validateField('name')
  return !isNameValid || Boolean(fields.identity.error)
}

/**
 * Returns the error for a child who is too young or too old for the class, or an empty string. Only the year of birth counts. If
 * the class has only one limit, the child has to be exactly that old.
 */
export function getAgeError(identity: string, { startAge, endAge }: CompanionConf, now: number): string {
  // The date of birth starts at the seventh digit: 110101199003071234 belongs to somebody born on 1990-03-07.
  const birthYear = Number(identity.slice(6, 10))
  const age = parseTime(now).getFullYear() - birthYear
  const limits = [startAge, endAge].filter((limit): limit is number => Number.isInteger(limit))
  if (limits.length === 0) return ''
  if (limits.length === 1) {
    const [onlyAge] = limits
    return age === onlyAge ? '' : `孩子年龄为${onlyAge}岁`
  }
  const [minAge, maxAge] = limits
  return age >= minAge && age <= maxAge ? '' : `孩子年龄为${minAge}-${maxAge}岁`
}
