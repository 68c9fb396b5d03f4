import type { Fields } from '@/apis/http'
import { ARCHIVE_SEX, type PersonRecord } from '@/apis/records/archives'
import type { Sex } from '@/components/form/choices'
import { toBirthday, toUtcMidnight } from '@/components/form/person/birthday'
import type { RegionCodes } from '@/components/region/regions'
import { checkPhoneNumber } from '@/utils/phone'

/** The personal data of volunteers and of the consultees whom they advise. The app has the same form for both. */

export type PersonRole = 'volunteer' | 'consultee'

/** The content of the form. */
export interface Person {
  name: string
  phone: string
  sex?: Sex
  /** Such as `1985-03-07`. */
  birthday: string
  /** The names of the selected province, city and county. */
  area: string
  /** The codes of the selected province, city and county. */
  code: RegionCodes
  /** Street and house number. */
  address: string
}

/** Texts before the labels of the form's fields. */
export const LABEL_PREFIX: Record<PersonRole, string> = { volunteer: '', consultee: '咨询者' }

const SEX_CODES = { 男: ARCHIVE_SEX.MALE, 女: ARCHIVE_SEX.FEMALE }
export const toSex = (code?: number): Sex => (code === ARCHIVE_SEX.MALE ? '男' : '女')

export const createBlankPerson = (): Person => toPerson({})

/**
 * Converts a record of the server to the content of the form. The caller passes `phone` and `sex`, because the
 * responses use different fields for the phone number, and different defaults for a missing sex.
 */
export const toPerson = (
  record: PersonRecord,
  { phone = '', sex }: Partial<Pick<Person, 'phone' | 'sex'>> = {},
): Person => ({
  name: record.name ?? '',
  phone,
  sex,
  birthday: toBirthday(record.birthDate),
  area: record.codeName?.filter(Boolean).join(' ') ?? '',
  code: record.code ?? [],
  address: record.detailedAddress ?? '',
})

/**
 * Returns the fields that the server expects. The phone number is left out, because each request has it in another
 * field.
 */
export const toPersonFields = ({ name, sex, birthday, code, address }: Person) => ({
  name,
  sex: sex ? SEX_CODES[sex] : ARCHIVE_SEX.UNKNOWN,
  birthDate: birthday && toUtcMidnight(birthday),
  code: JSON.stringify(code),
  detailedAddress: address,
})

/** What `toPersonFields` returns for fields that the user has left blank. */
const BLANK_VALUES: unknown[] = ['', JSON.stringify([]), ARCHIVE_SEX.UNKNOWN]
/** Removes the blank fields, so that they don't overwrite what the server has stored about the person. */
export const removeBlankFields = (fields: Fields): Fields =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => !BLANK_VALUES.includes(value)))

/**
 * Returns a message for the user about the first field that is missing or invalid, or `undefined` if the form is
 * complete.
 */
export function getPersonError(person: Person, role: PersonRole): string | undefined {
  const prefix = LABEL_PREFIX[role]
  // Volunteers don't enter a phone number. Theirs is the number of their account.
  const entersPhone = role === 'consultee'
  if (!person.name) return `${prefix}姓名不能为空`
  if (entersPhone && !person.phone) return '咨询者联系方式不能为空'
  if (entersPhone && !checkPhoneNumber(person.phone).status) return '请输入正确的咨询者联系方式'
  if (!person.sex) return `${prefix}性别不能为空`
  if (!person.birthday) return `${prefix}出生日期不能为空`
  if (!person.area) return '请选择地区'
  if (!person.address) return '请输入详细地址'
  return undefined
}

export const isBlankPerson = ({ name, phone, sex, birthday, area, address }: Person) =>
  ![name, phone, sex, birthday, area, address].some(Boolean)

export const isSamePerson = (a: Person, b: Person) => serializePerson(a) === serializePerson(b)

/**
 * Serializes what identifies the content of the form. The codes of the region are normalized, because the server may
 * send them as numbers or without the last one. Their names are left out, because they follow from the codes.
 */
function serializePerson(person: Person): string {
  const regionCodes = person.code.filter(Boolean).map(String)
  return JSON.stringify([person.phone, { ...toPersonFields(person), code: regionCodes }])
}
