import { ARCHIVE_SEX } from '../../src/apis/records/archives'
import { rejectRequest, type Call } from '../core/endpoints'
import { inMilliseconds } from '../core/time'
import type { User } from '../core/users'
import { requireRole } from '../database/account/roles'
import { regions } from '../database/regions/regions'

/** The personal data that the server stores about volunteers and consultees alike. */
export interface Person {
  name: string
  /** See `ARCHIVE_SEX`. */
  sex: number
  /** Missing in drafts, if the user hasn't entered it yet. */
  birthDate?: number
  /** The codes of province, city and county. */
  code: Array<number | string | null>
  detailedAddress: string
}

/** Returns the user who calls, and rejects the call if they aren't a volunteer. */
export const requireVolunteer = (call: Call): User => requireRole(call, 'volunteer', '您还不是志愿者')

export function parseList<T>(json = '[]'): T[] {
  try {
    const list: unknown = JSON.parse(json)
    return Array.isArray(list) ? list : rejectRequest('参数格式有误')
  } catch {
    return rejectRequest('参数格式有误')
  }
}

/** Reads the fields of a request for a draft, in which any field may be missing. */
export const parsePerson = ({ name = '', sex, birthDate, code, detailedAddress = '' }: Call['fields']): Person => ({
  name,
  sex: Number(sex) || ARCHIVE_SEX.UNKNOWN,
  birthDate: birthDate ? Number(birthDate) : undefined,
  code: parseList(code),
  detailedAddress,
})

/** Reads the fields of a request, and rejects the request if a field is missing. */
export function parseCompletePerson(fields: Call['fields']): Person {
  const person = parsePerson(fields)
  const { name, sex, birthDate, detailedAddress } = person
  const isComplete = name && sex && Number.isFinite(birthDate) && getRegionNames(person).length && detailedAddress
  return isComplete ? person : rejectRequest('请完善个人信息')
}

/** Returns the names of province, city and county, as far as the person has selected them. */
export function getRegionNames({ code: [provinceCode, cityCode, countyCode] }: Person): string[] {
  const selectedRegions = [
    regions.provinceList.find(({ code }) => code === String(provinceCode)),
    regions.cityList.find(({ code }) => code === String(cityCode)),
    regions.countyList.find(({ code }) => code === String(countyCode)),
  ]
  return selectedRegions.filter((region) => region !== undefined).map(({ name }) => name)
}

export const toPersonRecord = (person: Person) => {
  const { name, sex, birthDate, code, detailedAddress } = person
  return { name, sex, birthDate: inMilliseconds(birthDate), code, codeName: getRegionNames(person), detailedAddress }
}

/** Whether one of the texts contains what the user searches for. Without a query, everything matches. */
export const matchesQuery = (query = '', ...texts: string[]) => texts.some((text) => text.includes(query.trim()))

// Seed data

const FAMILY_NAMES = ['王', '李', '张', '刘', '陈', '杨', '黄', '赵', '周', '吴', '徐', '孙', '马']
const GIVEN_NAMES = ['晓梅', '建国', '丽华', '志强', '雅琴', '文博', '静', '海涛', '玉兰', '俊杰']
const STREETS = [
  { regionCodes: [330000, 330100, 330106], name: '文三路' },
  { regionCodes: [110000, 110100, 110108], name: '学院路' },
  { regionCodes: [440000, 440100, 440106], name: '天河北路' },
  { regionCodes: [510000, 510100, 510107], name: '科华中路' },
]

/** Returns a person for the seed data. Each index gives another person. */
export function createSeedPerson(index: number): Person & { phone: string } {
  const { regionCodes, name: street } = STREETS[index % STREETS.length]
  return {
    name: FAMILY_NAMES[index % FAMILY_NAMES.length] + GIVEN_NAMES[index % GIVEN_NAMES.length],
    phone: `1370000${2000 + index}`,
    sex: index % 2 === 0 ? ARCHIVE_SEX.FEMALE : ARCHIVE_SEX.MALE,
    birthDate: Date.UTC(1972 + (index % 21), index % 12, 1 + (index % 27)),
    code: regionCodes,
    detailedAddress: `${street}${18 + index * 7}号`,
  }
}
