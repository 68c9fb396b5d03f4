import type { MemberRecord } from '@/apis/records/account'
import { shortenFrom } from '@/utils/shorten'

export const DEFAULT_COLOUR = '120, 150, 208'

/** Red, green and blue, and as the fourth of four the opacity. */
function isColourList(list: string, length: number): boolean {
  const parts = list.split(',').map(Number)
  return parts.length === length && parts.every((part, i) => part >= 0 && part <= (i < 3 ? 255 : 1))
}

/** The member's colour goes into a style, so only a colour gets through. */
export function normalizeMineHeaderColor(value?: string): string {
  const text = String(value ?? '').trim()
  if (/^#([\da-f]{3,4}|[\da-f]{6}|[\da-f]{8})$/i.test(text)) return text
  const [, opacity, inner] = /^rgb(a?)\(([^)]+)\)$/i.exec(text) ?? []
  if (inner && isColourList(inner, opacity ? 4 : 3)) return text
  return `rgb(${isColourList(text, 3) ? text : DEFAULT_COLOUR})`
}

export const shownName = (nickname?: string) => shortenFrom(nickname, 6) || 'Velmora用户'

export const CREDITS = '学分'

export function countersOf({ allTime, lessCount = 0, contuinDays = 0, totalIntegral = 0 }: MemberRecord) {
  const time = String(allTime || '0h')
  return [
    { text: '学习时长', values: time.slice(0, -1), unit: time.slice(-1) },
    { text: '听课节数', values: lessCount, unit: '节' },
    { text: '连续学习', values: contuinDays, unit: '天' },
    { text: CREDITS, values: totalIntegral, unit: '' },
  ]
}
