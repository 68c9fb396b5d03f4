/** What the header of the "mine" tab shows: its background color, the nickname, and the counters below it. */

import type { MemberRecord } from '@/apis/records/mineTab'
import { truncateFrom } from '@/utils/truncate'

/** The numbers for red, green and blue, in one of the server's formats for colors. */
export const DEFAULT_RGB = '120, 150, 208'

/** The label of the counter that opens the page of the user's credits. */
export const CREDITS_LABEL = '学分'

const HEX_COLOR = /^#([\da-f]{3,4}|[\da-f]{6}|[\da-f]{8})$/i

/** Matches `rgb(…)` and `rgba(…)`. */
const CSS_FUNCTION = /^(rgba?)\(([^)]+)\)$/i

/**
 * Converts a color from the server to a CSS color. The server sends `#3d9b84`, `rgb(61, 155, 132)`,
 * `rgba(61, 155, 132, 0.5)` or `61, 155, 132`. Anything else is replaced by the default color, so that the server's
 * text can't add other styles to the page.
 */
export function normalizeMineHeaderColor(serverColor?: string): string {
  const color = String(serverColor ?? '').trim()
  if (HEX_COLOR.test(color)) return color

  const [, functionName, numbers = color] = CSS_FUNCTION.exec(color) ?? []
  const hasOpacity = functionName?.toLowerCase() === 'rgba'
  if (!areColorNumbers(numbers, hasOpacity)) return `rgb(${DEFAULT_RGB})`
  return functionName ? color : `rgb(${color})`
}

/** Checks the numbers for red, green and blue, such as `61, 155, 132`, and for the opacity if there is one. */
function areColorNumbers(list: string, hasOpacity: boolean): boolean {
  const maxima = hasOpacity ? [255, 255, 255, 1] : [255, 255, 255]
  const numbers = list.split(',').map((text) => (text.trim() ? Number(text) : NaN))
  return numbers.length === maxima.length && numbers.every((number, i) => number >= 0 && number <= maxima[i])
}

/** A nickname of more than six characters is cut off. One of exactly six gets an ellipsis as well. */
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
