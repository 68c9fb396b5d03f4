import { SEX_CODE, type PersonRecord } from '@/apis/records/archives'
import type { Sex } from '@/components/form/choices'
import { utcMidnight } from '@/components/form/person/birthday'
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

/** It was sent as midnight in UTC: read as a local date it would slip a day with each save. 0 is a date too. */
function birthdayOf(birthDate?: number): string {
  const date = new Date(typeof birthDate === 'number' ? birthDate : NaN)
  return Number.isNaN(date.getTime()) ? '' : date.toISOString().slice(0, 10)
}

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

/** The server gives every draft a sex, so that one says nothing. */
export const isUnnamed = ({ name, phone, birthday, area, address }: Person) =>
  ![name, phone, birthday, area, address].some(Boolean)

/** The area's name says no more than its codes, and each side writes it its own way. */
export const samePerson = (one: Person, other: Person) =>
  one.phone === other.phone && JSON.stringify(fieldsOf(one)) === JSON.stringify(fieldsOf(other))

/** Without the phone, which each form names differently. */
export const fieldsOf = ({ name, sex, birthday, code, address }: Person) => ({
  name,
  sex: sex === '女' ? SEX_CODE.FEMALE : SEX_CODE.MALE,
  birthDate: birthday && utcMidnight(birthday),
  code: JSON.stringify(code),
  detailedAddress: address,
})
