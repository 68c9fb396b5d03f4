import type { MemberRecord } from '@/apis/records/account'
import { truncateFrom } from '@/utils/truncate'

export const DEFAULT_COLOR = '120, 150, 208'
export const CREDITS_LABEL = '学分'

const HEX_COLOR = /^#([\da-f]{3,4}|[\da-f]{6}|[\da-f]{8})$/i
const RGB_COLOR = /^rgb(a?)\(([^)]+)\)$/i

/**
 * Returns the color of the user's level for use in a style: a CSS color, or numbers such as `120, 150, 208`. The server sends
 * it, so anything else is replaced by the default.
 */
export function normalizeMineHeaderColor(value?: string): string {
  const text = String(value ?? '').trim()
  if (HEX_COLOR.test(text)) return text
  const [, alpha, numbers] = RGB_COLOR.exec(text) ?? []
  if (numbers && areColorNumbers(numbers, alpha ? 4 : 3)) return text
  return `rgb(${areColorNumbers(text, 3) ? text : DEFAULT_COLOR})`
}

/** Checks red, green and blue, and as a fourth number the opacity. */
function areColorNumbers(list: string, count: number): boolean {
  const numbers = list.split(',').map(Number)
  return numbers.length === count && numbers.every((number, i) => number >= 0 && number <= (i < 3 ? 255 : 1))
}

export const formatNickname = (nickname?: string) => truncateFrom(nickname, 6) || 'Velmora用户'

export function getCounters({ allTime, lessCount = 0, contuinDays = 0, totalIntegral = 0 }: MemberRecord) {
  const studyTime = String(allTime || '0h')
  return [
    { text: '学习时长', values: studyTime.slice(0, -1), unit: studyTime.slice(-1) },
    { text: '听课节数', values: lessCount, unit: '节' },
    { text: '连续学习', values: contuinDays, unit: '天' },
    { text: CREDITS_LABEL, values: totalIntegral, unit: '' },
  ]
}
