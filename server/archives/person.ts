/** The personal data that the server stores about volunteers and consultees alike. */

import { ARCHIVE_SEX } from '../../src/apis/records/archives'
import { rejectRequest, type Call } from '../core/endpoints'
import { sendAsMilliseconds } from '../core/time'
import type { User } from '../core/users'
import { requireRole } from '../database/account/roles'
import { regions } from '../database/regions/regions'

export interface Person {
  name: string
  /** One of `ARCHIVE_SEX`. */
  sex: number
  /** Midnight in UTC. Missing in drafts, if the user hasn't entered it yet. */
  birthDate?: number
  /** The codes of province, city and county. */
  regionCodes: Array<number | string | null>
  detailedAddress: string
}

export interface PersonWithPhone extends Person {
  phone: string
}

/** Returns the current user, and rejects the request if they aren't a volunteer. */
export const requireVolunteer = (call: Call): User => requireRole(call, 'volunteer', '您还不是志愿者')

/** Reads the fields of a request for a draft, in which any field may be missing. */
export const parsePerson = ({ name = '', sex, birthDate, code, detailedAddress = '' }: Call['fields']): Person => ({
  name,
  sex: Number(sex) || ARCHIVE_SEX.UNKNOWN,
  birthDate: birthDate ? Number(birthDate) : undefined,
  regionCodes: parseList(code),
  detailedAddress,
})

/** Reads the fields of a request, and rejects the request if a field is missing. */
export function parseCompletePerson(fields: Call['fields']): Person {
  const person = parsePerson(fields)
  const { name, sex, birthDate, detailedAddress } = person
  const hasSex = sex !== ARCHIVE_SEX.UNKNOWN
  const hasBirthDate = Number.isFinite(birthDate)
  const hasRegion = getRegionNames(person).length > 0
  const isComplete = name !== '' && hasSex && hasBirthDate && hasRegion && detailedAddress !== ''
  return isComplete ? person : rejectRequest('请完善个人信息')
}

/** Reads a field that contains a JSON list. Without the field, the list is empty. The items aren't checked. */
export function parseList<T>(json = '[]'): T[] {
  const list = parseJson(json)
  return Array.isArray(list) ? list : rejectRequest('参数格式有误')
}

/** Returns `undefined` if the text isn't valid JSON. */
function parseJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

/** Returns the names of province, city and county, as far as the person has selected them. */
export function getRegionNames({ regionCodes }: Person): string[] {
  const [provinceCode, cityCode, countyCode] = regionCodes
  const selectedRegions = [
    regions.provinceList.find(({ code }) => code === String(provinceCode)),
    regions.cityList.find(({ code }) => code === String(cityCode)),
    regions.countyList.find(({ code }) => code === String(countyCode)),
  ]
  return selectedRegions.filter((region) => region !== undefined).map(({ name }) => name)
}

/** Converts a person to the fields that the app expects. */
export const toPersonRecord = (person: Person) => ({
  name: person.name,
  sex: person.sex,
  birthDate: sendAsMilliseconds(person.birthDate),
  code: person.regionCodes,
  codeName: getRegionNames(person),
  detailedAddress: person.detailedAddress,
})

/** Whether one of the texts contains what the user searches for. Without a query, everything matches. */
export const matchesQuery = (query = '', ...texts: string[]) => texts.some((text) => text.includes(query.trim()))
