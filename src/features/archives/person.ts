import type { Fields } from '@/apis/http'
import { SEX_CODE, type PersonRecord } from '@/apis/records/archives'
import type { Sex } from '@/components/form/choices'
import { birthdayOf, utcMidnight } from '@/components/form/person/birthday'
import type { RegionCodes } from '@/components/region/regions'
import { checkPhoneNumber } from '@/utils/phone'

/** A volunteer or a consultee, as the form holds them. */
export interface Person {
  name: string
  phone: string
  sex?: Sex
  /** `1985-03-07`, or empty. */
  birthday: string
  area: string
  code: RegionCodes
  address: string
}

/** A volunteer's phone is the account's, and is only shown. */
export type Who = 'volunteer' | 'consultee'
export const titlePrefix: Record<Who, string> = { volunteer: '', consultee: '咨询者' }

export const sexOf = (code?: number): Sex => (code === SEX_CODE.MALE ? '男' : '女')
const SEX_CODES = { 男: SEX_CODE.MALE, 女: SEX_CODE.FEMALE }

export const personOf = (record: PersonRecord, phone = '', sex?: Sex): Person => ({
  name: record.name ?? '',
  phone,
  sex,
  birthday: birthdayOf(record.birthDate),
  area: record.codeName?.filter(Boolean).join(' ') ?? '',
  code: record.code ?? [],
  address: record.detailedAddress ?? '',
})

/** The words for the first thing that is missing. */
export function objectionTo(person: Person, who: Who): string | undefined {
  const prefix = titlePrefix[who]
  const asksPhone = who === 'consultee'
  if (!person.name) return `${prefix}姓名不能为空`
  if (asksPhone && !person.phone) return '咨询者联系方式不能为空'
  if (asksPhone && !checkPhoneNumber(person.phone).status) return '请输入正确的咨询者联系方式'
  if (!person.sex) return `${prefix}性别不能为空`
  if (!person.birthday) return `${prefix}出生日期不能为空`
  if (!person.area) return '请选择地区'
  if (!person.address) return '请输入详细地址'
}

export const isUnnamed = ({ name, phone, sex, birthday, area, address }: Person) =>
  ![name, phone, sex, birthday, area, address].some(Boolean)

/** The area's name says no more than its codes, and each side writes both its own way. */
const comparable = (person: Person) =>
  JSON.stringify([person.phone, { ...fieldsOf(person), code: person.code.filter(Boolean).map(String) }])
export const samePerson = (one: Person, other: Person) => comparable(one) === comparable(other)

/** Without the phone, which each form names differently. */
export const fieldsOf = ({ name, sex, birthday, code, address }: Person) => ({
  name,
  sex: sex ? SEX_CODES[sex] : SEX_CODE.UNKNOWN,
  birthDate: birthday && utcMidnight(birthday),
  code: JSON.stringify(code),
  detailedAddress: address,
})

const BLANKS: unknown[] = ['', '[]', SEX_CODE.UNKNOWN]
/** What is filled in of them. Sent with the id of somebody on record, a blank one might empty that record. */
export const filledIn = (fields: Fields): Fields =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => !BLANKS.includes(value)))
