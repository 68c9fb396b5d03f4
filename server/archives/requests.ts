/** Checks requests about volunteers, consultees and archive entries, and reads their fields. */

import { ARCHIVE_SEX } from '../../src/apis/records/archives'
import { throwRejection, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import type { User } from '../core/users'
import { requireRole } from '../database/account/roles'
import { getRegionNames, type Person } from './person'

/** Returns the current user, and rejects the request if they aren't a volunteer. */
export const requireVolunteer = (call: Call): User => requireRole(call, 'volunteer', '您还不是志愿者')

export const getRequestedPage = <T>({ fields }: Call, rows: T[]) => paginate(rows, fields.currentPage, fields.pageSize)

/** Whether one of the texts contains what the user searches for. Without a search, everything matches. */
export function matchesSearch({ fields }: Call, texts: string[]): boolean {
  const { content: query = '' } = fields
  return texts.some((text) => text.includes(query.trim()))
}

/** Reads the personal data in a draft, in which any field may be missing. */
export function parsePersonDraft({ fields }: Call): Person {
  const { name = '', sex, birthDate, code: regionCodesJson, detailedAddress = '' } = fields
  return {
    name,
    sex: Number(sex) || ARCHIVE_SEX.UNKNOWN,
    birthDate: birthDate ? Number(birthDate) : undefined,
    regionCodes: parseList(regionCodesJson),
    detailedAddress,
  }
}

/** Reads personal data, and rejects the request if a field is missing. */
export function parseCompletePerson(call: Call): Person {
  const person = parsePersonDraft(call)
  const { name, sex, birthDate, detailedAddress } = person
  const hasSex = sex !== ARCHIVE_SEX.UNKNOWN
  const hasBirthDate = Number.isFinite(birthDate)
  // One level is enough, because some provinces have no cities.
  const hasRegion = getRegionNames(person).length > 0
  const isComplete = name !== '' && hasSex && hasBirthDate && hasRegion && detailedAddress !== ''
  if (!isComplete) throwRejection('请完善个人信息')
  return person
}

/** Returns the phone number, and rejects the request if it isn't a Chinese mobile number. */
export function requireMobileNumber(phone = ''): string {
  const isMobileNumber = /^1\d{10}$/.test(phone)
  if (!isMobileNumber) throwRejection('联系方式有误')
  return phone
}

/** Reads a field that contains a JSON list. Without the field, the list is empty. The items aren't checked. */
export function parseList<T>(json = '[]'): T[] {
  const list = parseJson(json)
  return Array.isArray(list) ? list : throwRejection('参数格式有误')
}

/** Returns `undefined` if the text isn't valid JSON. */
function parseJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}
