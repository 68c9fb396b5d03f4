/** What the header of the "mine" tab shows: its background color, the nickname, and the counters below it. */

import type { MemberRecord } from '@/apis/records/mineTab'
import { truncateFrom } from '@/utils/truncate'

/** The numbers for red, green and blue, in one of the server's formats for colors. */
export const DEFAULT_RGB = '120, 150, 208'
export const CREDITS_LABEL = '学分'

const HEX_COLOR = /^#([\da-f]{3,4}|[\da-f]{6}|[\da-f]{8})$/i
const RGB_COLOR = /^rgb\(([^)]+)\)$/i
const RGBA_COLOR = /^rgba\(([^)]+)\)$/i
/** The highest values of red, green and blue. */
const RGB_MAXIMA = [255, 255, 255]
/** The fourth number is the opacity. */
const RGBA_MAXIMA = [...RGB_MAXIMA, 1]

/**
 * Converts a color from the server to a CSS color. The server sends `#3d9b84`, `rgb(61, 155, 132)`,
 * `rgba(61, 155, 132, 0.5)` or `61, 155, 132`. Anything else is replaced by the default color, so that the server's
 * text can't add other styles to the page.
 */
export function normalizeMineHeaderColor(serverColor?: string): string {
  const color = String(serverColor ?? '').trim()
  if (HEX_COLOR.test(color)) return color

  const rgbNumbers = RGB_COLOR.exec(color)?.[1]
  if (rgbNumbers && areNumbersUpTo(RGB_MAXIMA, rgbNumbers)) return color

  const rgbaNumbers = RGBA_COLOR.exec(color)?.[1]
  if (rgbaNumbers && areNumbersUpTo(RGBA_MAXIMA, rgbaNumbers)) return color

  if (areNumbersUpTo(RGB_MAXIMA, color)) return `rgb(${color})`
  return `rgb(${DEFAULT_RGB})`
}

/** Whether a list such as `61, 155, 132` has one number for each maximum, and none is higher than its maximum. */
function areNumbersUpTo(maxima: number[], list: string): boolean {
  const numbers = list.split(',').map(Number)
  return numbers.length === maxima.length && numbers.every((number, i) => number >= 0 && number <= maxima[i])
}

/** A nickname of six or more characters is cut off after the sixth, and gets an ellipsis. */
export const formatNickname = (nickname?: string) => truncateFrom(nickname, 6) || 'Velmora用户'

/** Returns the counters. The tab also stores them for other pages, which rely on the names `text` and `values`. */
export function getCounters(member: MemberRecord) {
  const { allTime, lessCount: lessonCount = 0, contuinDays: streakDays = 0, totalIntegral: credits = 0 } = member
  // The last character is the unit, as in `12.5h` or `30m`.
  const studyTime = String(allTime || '0h')
  return [
    { text: '学习时长', values: studyTime.slice(0, -1), unit: studyTime.slice(-1) },
    { text: '听课节数', values: lessonCount, unit: '节' },
    { text: '连续学习', values: streakDays, unit: '天' },
    { text: CREDITS_LABEL, values: credits, unit: '' },
  ]
}
