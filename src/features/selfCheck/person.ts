/** How the app shows the person whom a health self-check is about. */

import { SELF_CHECK_SEX } from '@/apis/records/selfCheck'
import type { BodyMeasurements } from '@/apis/records/selfCheckResults'
import type { Sex } from '@/components/form/choices'
import { truncateFrom } from '@/utils/truncate'

/** A code from `SELF_CHECK_SEX`, or the same code as a string from the query of a page. */
type SexCode = number | string | undefined

const KNOWN_SEXES: number[] = [SELF_CHECK_SEX.MALE, SELF_CHECK_SEX.FEMALE]

export function isKnownSex(code: SexCode): boolean {
  // An empty string would be converted to 0, which is the code for male.
  const isMissing = code === undefined || code === ''
  return !isMissing && KNOWN_SEXES.includes(Number(code))
}

/** Returns "女" for unknown codes, too. Where these can occur, call `isKnownSex` first. */
export const fromSexCode = (code: SexCode): Sex => (Number(code) === SELF_CHECK_SEX.MALE ? '男' : '女')
export const toSexCode = (sex: Sex) => (sex === '男' ? SELF_CHECK_SEX.MALE : SELF_CHECK_SEX.FEMALE)

/**
 * Returns `陆晓雯/女`, for example. A name with exactly `tooLongFrom` characters is shown in full, but also ends with
 * `...`. Of a longer one, only these characters are shown.
 */
export function formatNameAndSex(name: string | undefined, sexCode: SexCode, { tooLongFrom = 9 } = {}): string {
  const shortName = truncateFrom(name, tooLongFrom)
  return isKnownSex(sexCode) ? `${shortName}/${fromSexCode(sexCode)}` : shortName
}

/** Returns `36岁 ｜ 163cm ｜ 62kg`, for example. */
export const formatBody = ({ age = 0, height = 0, weight = 0 }: BodyMeasurements = {}) =>
  `${age}岁 ｜ ${height}cm ｜ ${weight}kg`

/**
 * Adds the unit to a measurement. Returns an empty string if there is none, for which the server sends no value or 0.
 */
export function formatMeasurement(value: number | string | undefined, unit = ''): string {
  const isMissing = !value || Number(value) <= 0
  return isMissing ? '' : `${value}${unit}`
}
