import type { Body } from '@/apis/records/selfCheck'
import type { Sex } from '@/components/form/choices'
import { truncateFrom } from '@/utils/truncate'

/** The server's codes for the sexes. */
export const SEX = { MALE: 0, FEMALE: 1, NOT_GIVEN: -1 } as const

/** A code from the server, or its text from a page's query. */
type SexCode = number | string | undefined

export const isKnownSex = (code: SexCode) => code !== undefined && code !== '' && Number(code) >= SEX.MALE
export const fromSexCode = (code: SexCode): Sex => (Number(code) === SEX.MALE ? '男' : '女')
export const toSexCode = (sex: Sex) => (sex === '男' ? SEX.MALE : SEX.FEMALE)

/** `陆晓雯/女`. The name is truncated if it has `limit` characters or more. */
export function formatNameAndSex(name: string | undefined, sexCode: SexCode, limit = 9) {
  const shortName = truncateFrom(name, limit)
  return isKnownSex(sexCode) ? `${shortName}/${fromSexCode(sexCode)}` : shortName
}

/** `36岁 ｜ 163cm ｜ 62kg`. */
export const formatBody = ({ age = 0, height = 0, weight = 0 }: Body = {}) => `${age}岁 ｜ ${height}cm ｜ ${weight}kg`

/** Empty if nothing was measured, for which the server sends 0. */
export const formatMeasurement = (value: number | string | undefined, unit = '') =>
  !value || Number(value) <= 0 ? '' : `${value}${unit}`
