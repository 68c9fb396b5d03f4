import { FAN_SORT, type Fan } from '@/apis/records/referral'
import { formatToMinute } from '@/utils/dates'
import { getFirstCharacters, splitCharacters } from '@/utils/truncate'

/** How a list of fans is sorted, and what it shows of each fan. */

/** These fields are sent to the server, which sorts the list. */
interface Sorting {
  /** One of `FAN_SORT`. */
  type: string
  orderby: 'asc' | 'desc'
}
export const NEWEST_FIRST: Sorting = { type: FAN_SORT.TIME, orderby: 'desc' }

/** By what the list can be sorted. While an option is selected, each row shows the text that `describeFan` returns. */
export const SORT_OPTIONS = [
  { type: FAN_SORT.TIME, label: '关注时间', describeFan: (fan: Fan) => formatToMinute(fan.recommendDatetime) },
  { type: FAN_SORT.SPENDING, label: '奖励金额', describeFan: (fan: Fan) => `总消费：¥${fan.totalCost ?? 0}` },
  { type: FAN_SORT.FANS, label: '帮助人数', describeFan: (fan: Fan) => `${fan.funsCounts ?? 0}人` },
  { type: FAN_SORT.PHONE, label: '电话号码', describeFan: (fan: Fan) => `ID:${fan.userId}` },
]

/**
 * Returns the sorting after a tap on an option. Another option starts in descending order. A tap on the selected one
 * reverses the order, except for phone numbers.
 */
export function changeSorting(tappedType: string, current: Sorting): Sorting {
  if (tappedType !== current.type) return { type: tappedType, orderby: 'desc' }
  if (tappedType === FAN_SORT.PHONE) return current
  return { type: tappedType, orderby: current.orderby === 'asc' ? 'desc' : 'asc' }
}

/** Truncates a text. The dots count as one of the `maxLength` characters. */
export const truncateWithDots = (text: string | undefined, maxLength: number) =>
  splitCharacters(text).length > maxLength ? `${getFirstCharacters(text, maxLength - 1)}...` : text

/**
 * Returns what to show in place of a phone number that the user can't call, or an empty string if the user can call it.
 */
export function getPhonePlaceholder({ userId, otherCanSeetelephone, telephone }: Fan, canSeePhones?: boolean): string {
  if (!canSeePhones) return `ID:${userId}`
  if (!Number(otherCanSeetelephone)) return '电话：未授权'
  return telephone ? '' : '电话：暂无'
}
