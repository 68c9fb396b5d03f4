import type { Body } from '@/apis/records/selfCheck'
import type { Sex } from '@/components/form/choices'
import { shortenFrom } from '@/utils/shorten'

export const SEX = { MALE: 0, FEMALE: 1, NOT_GIVEN: -1 } as const

type Code = number | string | undefined

export const isKnownSex = (sex: Code) => sex !== undefined && sex !== '' && Number(sex) >= SEX.MALE
export const sexWord = (sex: Code): Sex => (Number(sex) === SEX.MALE ? '男' : '女')
export const sexCode = (word: Sex) => (word === '男' ? SEX.MALE : SEX.FEMALE)

/** `陆晓雯/女`. */
export const nameAndSex = (name: string | undefined, sex: Code, limit = 9) =>
  shortenFrom(name, limit) + (isKnownSex(sex) ? `/${sexWord(sex)}` : '')

/** `36岁 ｜ 163cm ｜ 62kg`. */
export const bodyLine = ({ age = 0, height = 0, weight = 0 }: Body = {}) => `${age}岁 ｜ ${height}cm ｜ ${weight}kg`

/** A measurement that wasn't taken comes as 0, and shows as nothing. */
export const measured = (value: number | string | undefined, unit = '') =>
  !value || Number(value) <= 0 ? '' : `${value}${unit}`
