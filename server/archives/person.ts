import { rejectRequest, type Call } from '../core/endpoints'
import type { User } from '../core/users'
import { inMilliseconds } from '../core/time'
import { requireRole } from '../database/account/roles'
import { regions } from '../database/regions/regions'

/** What the server stores about volunteers and consultees alike. */
export interface Person {
  name: string
  sex: number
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

/** For drafts, in which any field may be missing. */
export const parsePerson = ({ name = '', sex, birthDate, code, detailedAddress = '' }: Call['fields']): Person => ({
  name,
  sex: Number(sex) || 0,
  birthDate: birthDate ? Number(birthDate) : undefined,
  code: parseList(code),
  detailedAddress,
})

/** Rejects the call if a field is missing. */
export function parseCompletePerson(fields: Call['fields']): Person {
  const person = parsePerson(fields)
  const { name, sex, birthDate, detailedAddress } = person
  const isComplete = name && sex && Number.isFinite(birthDate) && getRegionNames(person).length && detailedAddress
  return isComplete ? person : rejectRequest('请完善个人信息')
}

const REGION_LISTS = [regions.provinceList, regions.cityList, regions.countyList]
/** The names of province, city and county. */
export const getRegionNames = ({ code }: Person) =>
  REGION_LISTS.flatMap((list, level) => list.find((region) => region.code === String(code[level]))?.name ?? [])

export const toPersonRecord = (person: Person) => {
  const { name, sex, birthDate, code, detailedAddress } = person
  return { name, sex, birthDate: inMilliseconds(birthDate), code, codeName: getRegionNames(person), detailedAddress }
}

export const matchesQuery = (query = '', ...texts: string[]) => texts.some((text) => text.includes(query.trim()))

const FAMILY_NAMES = [...'王李张刘陈杨黄赵周吴徐孙马']
const GIVEN_NAMES = ['晓梅', '建国', '丽华', '志强', '雅琴', '文博', '静', '海涛', '玉兰', '俊杰']
const ADDRESSES: Array<[code: number[], street: string]> = [
  [[330000, 330100, 330106], '文三路'],
  [[110000, 110100, 110108], '学院路'],
  [[440000, 440100, 440106], '天河北路'],
  [[510000, 510100, 510107], '科华中路'],
]

/** Returns a different person for each number. */
export function createSeedPerson(seed: number): Person & { phone: string } {
  const [code, street] = ADDRESSES[seed % ADDRESSES.length]
  return {
    name: FAMILY_NAMES[seed % FAMILY_NAMES.length] + GIVEN_NAMES[seed % GIVEN_NAMES.length],
    phone: `1370000${2000 + seed}`,
    sex: seed % 2 ? 1 : 2,
    birthDate: Date.UTC(1972 + (seed % 21), seed % 12, 1 + (seed % 27)),
    code,
    detailedAddress: `${street}${18 + seed * 7}号`,
  }
}
