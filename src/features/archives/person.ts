/** The personal data of volunteers and of the consultees whom they advise. The app has the same form for both. */

import type { Fields } from '@/apis/http'
import { ARCHIVE_SEX, type PersonRecord } from '@/apis/records/archives'
import type { Sex } from '@/components/form/choices'
import { toBirthday, toUtcMidnight } from '@/components/form/person/birthday'
import type { RegionCodes } from '@/components/region/regions'
import { toList } from '@/utils/lists'
import { checkPhoneNumber } from '@/utils/phone'

export type PersonRole = 'volunteer' | 'consultee'

/** The content of the form. The app stores drafts with these field names on the phone. */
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

const CODES_BY_SEX = { 男: ARCHIVE_SEX.MALE, 女: ARCHIVE_SEX.FEMALE }

/**
 * Converts the server's code for the form, which only knows 男 and 女, and shows 女 for every code except that of men,
 * even if the code is missing.
 */
export const toSex = (code?: number): Sex => (code === ARCHIVE_SEX.MALE ? '男' : '女')

export const createBlankPerson = (): Person => toPerson({})

/**
 * Converts a record of the server to the content of the form. The caller passes `phone` and `sex`, because the
 * responses use different fields for the phone number, and different defaults for a missing sex.
 */
export function toPerson(record: PersonRecord, phoneAndSex: Partial<Pick<Person, 'phone' | 'sex'>> = {}): Person {
  const { phone = '', sex } = phoneAndSex
  return {
    name: record.name ?? '',
    phone,
    sex,
    birthday: toBirthday(record.birthDate),
    area: toList(record.codeName).filter(Boolean).join(' '),
    code: Array.isArray(record.code) ? record.code : [],
    address: record.detailedAddress ?? '',
  }
}

/**
 * Returns the fields that the server expects. The phone number is left out, because its field has another name in each
 * request.
 */
export const toPersonFields = ({ name, sex, birthday, code: regionCodes, address }: Person) => ({
  name,
  sex: sex ? CODES_BY_SEX[sex] : ARCHIVE_SEX.UNKNOWN,
  birthDate: birthday ? toUtcMidnight(birthday) : '',
  code: JSON.stringify(regionCodes),
  detailedAddress: address,
})

/**
 * Takes the fields of `toPersonFields` and the `phone`, and removes those that the user has left blank. They would
 * overwrite what the server has stored about the person.
 */
export function removeBlankFields(fields: Fields): Fields {
  const fieldsOfBlankForm: Fields = { phone: '', ...toPersonFields(createBlankPerson()) }
  const filledInFields = Object.entries(fields).filter(([name, value]) => value !== fieldsOfBlankForm[name])
  return Object.fromEntries(filledInFields)
}

/**
 * Returns a message for the user about the first field that is missing or invalid, or `undefined` if the form is
 * complete.
 */
export function getPersonError(person: Person, role: PersonRole): string | undefined {
  const prefix = LABEL_PREFIX[role]
  if (!person.name) return `${prefix}姓名不能为空`
  // Volunteers don't enter a phone number. Theirs is the number of their account.
  if (role === 'consultee') {
    if (!person.phone) return `${prefix}联系方式不能为空`
    const isPhoneValid = checkPhoneNumber(person.phone).status
    if (!isPhoneValid) return `请输入正确的${prefix}联系方式`
  }
  if (!person.sex) return `${prefix}性别不能为空`
  if (!person.birthday) return `${prefix}出生日期不能为空`
  if (!person.area) return '请选择地区'
  if (!person.address) return '请输入详细地址'
  return undefined
}

/**
 * Whether the form is empty. There is no need to look at `code`, because the form always sets it together with `area`.
 */
export const isBlankPerson = ({ name, phone, sex, birthday, area, address }: Person) =>
  [name, phone, sex, birthday, area, address].every((value) => !value)

export const isSamePerson = (a: Person, b: Person) => serializePerson(a) === serializePerson(b)

/**
 * Returns a text that is the same for two forms with the same content. The server may send the codes of the region as
 * texts or numbers, and a blank one for the county. The names of the region are left out, because they follow from the
 * codes.
 */
function serializePerson(person: Person): string {
  const regionCodes = person.code.filter(Boolean).map(String)
  return JSON.stringify([person.phone, { ...toPersonFields(person), code: regionCodes }])
}
