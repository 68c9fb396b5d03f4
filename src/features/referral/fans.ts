/** How a list of fans is sorted, and what it shows of each fan. */

import { FAN_SORT, type Fan } from '@/apis/records/referral'
import { formatToMinute } from '@/utils/dates'
import { splitCharacters, truncate } from '@/utils/truncate'

/** These fields are sent to the server, which sorts the list. */
interface Sorting {
  type: (typeof FAN_SORT)[keyof typeof FAN_SORT]
  orderby: 'asc' | 'desc'
}
export const NEWEST_FIRST: Sorting = { type: FAN_SORT.TIME, orderby: 'desc' }

/** The options for sorting the list. Each row shows the result of `describeFan` for the selected option. */
export const SORT_OPTIONS = [
  { type: FAN_SORT.TIME, label: '关注时间', describeFan: (fan: Fan) => formatToMinute(fan.recommendDatetime) },
  { type: FAN_SORT.SPENDING, label: '奖励金额', describeFan: (fan: Fan) => `总消费：¥${fan.totalCost ?? 0}` },
  { type: FAN_SORT.FANS, label: '帮助人数', describeFan: (fan: Fan) => `${fan.funsCounts ?? 0}人` },
  // Each row already shows the phone number elsewhere.
  { type: FAN_SORT.PHONE, label: '电话号码', describeFan: (fan: Fan) => `ID:${fan.userId}` },
]

/**
 * Returns the sorting after the user has tapped an option. A newly selected option starts in descending order. Tapping
 * the selected option again reverses the order, except for phone numbers, which are always in descending order.
 */
export function getNextSorting(current: Sorting, tappedType: Sorting['type']): Sorting {
  const isNewlySelected = tappedType !== current.type
  if (isNewlySelected) return { type: tappedType, orderby: 'desc' }
  if (tappedType === FAN_SORT.PHONE) return current
  return { type: tappedType, orderby: current.orderby === 'asc' ? 'desc' : 'asc' }
}

/**
 * Shortens a fan's name or level if it has more than `maxLength` characters. The three dots at the end count as one
 * character, because they are about as wide as a Chinese one.
 */
export function truncateWithDots(text: string | undefined, maxLength: number) {
  const isTooLong = splitCharacters(text).length > maxLength
  return isTooLong ? truncate(text, maxLength - 1) : text
}

/**
 * Returns what to show in place of a phone number that the user can't call, or an empty string if the user can call it.
 * `canSeePhones` says whether the platform allows the user to see phone numbers. The fan has to allow it, too.
 */
export function getPhonePlaceholder(fan: Fan, canSeePhones: boolean): string {
  if (!canSeePhones) return `ID:${fan.userId}`
  const isHiddenByFan = !Number(fan.otherCanSeetelephone)
  if (isHiddenByFan) return '电话：未授权'
  return fan.telephone ? '' : '电话：暂无'
}
