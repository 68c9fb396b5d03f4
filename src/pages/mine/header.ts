import type { MemberRecord } from '@/apis/records/account'
import { truncateFrom } from '@/utils/truncate'

/** Red, green and blue. */
export const DEFAULT_COLOR = '120, 150, 208'
export const CREDITS_LABEL = '学分'

const HEX_COLOR = /^#([\da-f]{3,4}|[\da-f]{6}|[\da-f]{8})$/i
const RGB_COLOR = /^rgb(a?)\(([^)]+)\)$/i
/** The highest values of red, green and blue. */
const RGB_MAXIMA = [255, 255, 255]
/** The fourth number is the opacity. */
const RGBA_MAXIMA = [...RGB_MAXIMA, 1]

/**
 * Converts the server's color to a CSS color. The server's formats are `#3d9b84`, `rgb(61, 155, 132)` and
 * `61, 155, 132`. Anything else is replaced by the default color, because the result becomes part of a style.
 */
export function normalizeMineHeaderColor(value?: string): string {
  const text = String(value ?? '').trim()
  if (HEX_COLOR.test(text)) return text
  const [, hasOpacity, numbers] = RGB_COLOR.exec(text) ?? []
  if (numbers && areColorNumbers(numbers, hasOpacity ? RGBA_MAXIMA : RGB_MAXIMA)) return text
  return `rgb(${areColorNumbers(text, RGB_MAXIMA) ? text : DEFAULT_COLOR})`
}

function areColorNumbers(list: string, maxima: number[]): boolean {
  const numbers = list.split(',').map(Number)
  return numbers.length === maxima.length && numbers.every((number, i) => number >= 0 && number <= maxima[i])
}

export const formatNickname = (nickname?: string) => truncateFrom(nickname, 6) || 'Velmora用户'

/** The counters below the name. The last character of the study time is its unit. */
export function getCounters({ allTime, lessCount = 0, contuinDays = 0, totalIntegral = 0 }: MemberRecord) {
  const studyTime = String(allTime || '0h')
  return [
    { text: '学习时长', values: studyTime.slice(0, -1), unit: studyTime.slice(-1) },
    { text: '听课节数', values: lessCount, unit: '节' },
    { text: '连续学习', values: contuinDays, unit: '天' },
    { text: CREDITS_LABEL, values: totalIntegral, unit: '' },
  ]
}
