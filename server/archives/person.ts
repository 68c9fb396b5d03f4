import { refuse, type Call } from '../core/family'
import type { Member } from '../core/members'
import { inMs } from '../core/time'
import { callerAs } from '../world/account/standing'
import { regions } from '../world/regions/regions'

/** What the station knows of volunteers and consultees alike. */
export interface Person {
  name: string
  sex: number
  birthDate?: number
  code: Array<number | string | null>
  detailedAddress: string
}

export const volunteer = (call: Call): Member => callerAs(call, 'volunteer', '您还不是志愿者')

export function listIn<T>(json = '[]'): T[] {
  try {
    const list: unknown = JSON.parse(json)
    return Array.isArray(list) ? list : refuse(1, '参数格式有误')
  } catch {
    return refuse(1, '参数格式有误')
  }
}

/** As far as it is filled in: a draft may lack anything. */
export const personIn = ({ name = '', sex, birthDate, code, detailedAddress = '' }: Call['fields']): Person => ({
  name,
  sex: Number(sex) || 0,
  birthDate: birthDate ? Number(birthDate) : undefined,
  code: listIn(code),
  detailedAddress,
})

const AREAS = [regions.provinceList, regions.cityList, regions.countyList]
export const regionNames = ({ code }: Person) =>
  AREAS.flatMap((areas, depth) => areas.find((area) => area.code === String(code[depth]))?.name ?? [])

export function wholePersonIn(fields: Call['fields']): Person {
  const person = personIn(fields)
  const { name, sex, birthDate, detailedAddress } = person
  const whole = name && sex && Number.isFinite(birthDate) && regionNames(person).length && detailedAddress
  return whole ? person : refuse(1, '请完善个人信息')
}

export const recordOf = (person: Person) => {
  const { name, sex, birthDate, code, detailedAddress } = person
  return { name, sex, birthDate: inMs(birthDate), code, codeName: regionNames(person), detailedAddress }
}

export const matches = (word = '', ...texts: string[]) => texts.some((text) => text.includes(word.trim()))

const FAMILY_NAMES = [...'王李张刘陈杨黄赵周吴徐孙马']
const GIVEN_NAMES = ['晓梅', '建国', '丽华', '志强', '雅琴', '文博', '静', '海涛', '玉兰', '俊杰']
const HOMES: Array<[code: number[], street: string]> = [
  [[330000, 330100, 330106], '文三路'],
  [[110000, 110100, 110108], '学院路'],
  [[440000, 440100, 440106], '天河北路'],
  [[510000, 510100, 510107], '科华中路'],
]

/** The n-th of many believable people; the even ones are women. */
export function seedPerson(n: number): Person & { phone: string } {
  const [code, street] = HOMES[n % HOMES.length]
  return {
    name: FAMILY_NAMES[n % FAMILY_NAMES.length] + GIVEN_NAMES[n % GIVEN_NAMES.length],
    phone: `1370000${2000 + n}`,
    sex: n % 2 ? 1 : 2,
    birthDate: Date.UTC(1972 + (n % 21), n % 12, 1 + (n % 27)),
    code,
    detailedAddress: `${street}${18 + n * 7}号`,
  }
}
