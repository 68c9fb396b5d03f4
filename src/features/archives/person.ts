import type { Fields } from '@/apis/http'
import { SEX_CODE, type PersonRecord } from '@/apis/records/archives'
import type { Sex } from '@/components/form/choices'
import { toBirthday, toUtcMidnight } from '@/components/form/person/birthday'
import type { RegionCodes } from '@/components/region/regions'
import { checkPhoneNumber } from '@/utils/phone'

/** Volunteers advise consultees. The app has the same form for both. */
export type PersonRole = 'volunteer' | 'consultee'

/** The content of the form. */
export interface Person {
  name: string
  phone: string
  sex?: Sex
  /** Such as `1985-03-07`. */
  birthday: string
  /** The names of the region's province, city and county. */
  area: string
  code: RegionCodes
  address: string
}

/** Stands in front of the labels in the form. */
export const LABEL_PREFIX: Record<PersonRole, string> = { volunteer: '', consultee: '咨询者' }

const SEX_CODES = { 男: SEX_CODE.MALE, 女: SEX_CODE.FEMALE }
export const toSex = (code?: number): Sex => (code === SEX_CODE.MALE ? '男' : '女')

/** The phone number and the sex are passed separately, because each request has them in other fields. */
export const toPerson = (record: PersonRecord, phone = '', sex?: Sex): Person => ({
  name: record.name ?? '',
  phone,
  sex,
  birthday: toBirthday(record.birthDate),
  area: record.codeName?.filter(Boolean).join(' ') ?? '',
  code: record.code ?? [],
  address: record.detailedAddress ?? '',
})

/** The fields that the server expects. The phone number is missing, because its name differs between the requests. */
export const toPersonFields = ({ name, sex, birthday, code, address }: Person) => ({
  name,
  sex: sex ? SEX_CODES[sex] : SEX_CODE.UNKNOWN,
  birthDate: birthday && toUtcMidnight(birthday),
  code: JSON.stringify(code),
  detailedAddress: address,
})

const BLANK_VALUES: unknown[] = ['', '[]', SEX_CODE.UNKNOWN]
/**
 * Removes the fields that the user has left blank, so that they don't overwrite what the server has stored about the person.
 */
export const removeBlankFields = (fields: Fields): Fields =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => !BLANK_VALUES.includes(value)))

/** Returns a message for the user if something is missing or invalid. A volunteer's phone number is that of their account. */
export function getPersonError(person: Person, role: PersonRole): string | undefined {
  const prefix = LABEL_PREFIX[role]
  const isPhoneEntered = role === 'consultee'
  if (!person.name) return `${prefix}姓名不能为空`
  if (isPhoneEntered && !person.phone) return '咨询者联系方式不能为空'
  if (isPhoneEntered && !checkPhoneNumber(person.phone).status) return '请输入正确的咨询者联系方式'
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
 * Leaves out the name of the region, and brings its codes into one form: the server's differ a little from those of the
 * form.
 */
function serializePerson(person: Person): string {
  const regionCodes = person.code.filter(Boolean).map(String)
  return JSON.stringify([person.phone, { ...toPersonFields(person), code: regionCodes }])
}
