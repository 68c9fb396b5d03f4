import { FAN_SORT, type Fan } from '@/apis/records/referral'
import { formatToMinute } from '@/utils/dates'
import { getFirstCharacters, splitCharacters } from '@/utils/truncate'

interface Sorting {
  type: string
  orderby: 'asc' | 'desc'
}
export const NEWEST_FIRST: Sorting = { type: FAN_SORT.TIME, orderby: 'desc' }

/** What fans can be sorted by. While a sorting is chosen, each fan shows the result of `getFact`. */
export const SORT_OPTIONS = [
  { type: FAN_SORT.TIME, label: '关注时间', getFact: (fan: Fan) => formatToMinute(fan.recommendDatetime) },
  { type: FAN_SORT.SPENDING, label: '奖励金额', getFact: (fan: Fan) => `总消费：¥${fan.totalCost ?? 0}` },
  { type: FAN_SORT.FANS, label: '帮助人数', getFact: (fan: Fan) => `${fan.funsCounts ?? 0}人` },
  { type: FAN_SORT.PHONE, label: '电话号码', getFact: (fan: Fan) => `ID:${fan.userId}` },
]

/** The sorting after a tap: a new type starts descending, and the current one reverses. Phone numbers are always descending. */
export function changeSorting(tappedType: string, current: Sorting): Sorting {
  if (tappedType !== current.type) return { type: tappedType, orderby: 'desc' }
  if (tappedType === FAN_SORT.PHONE) return current
  return { type: tappedType, orderby: current.orderby === 'asc' ? 'desc' : 'asc' }
}

/** Truncates a text to `maxLength` characters, the last of which is "...". */
export const shortenWithDots = (text: string | undefined, maxLength: number) =>
  splitCharacters(text).length > maxLength ? `${getFirstCharacters(text, maxLength - 1)}...` : text

/** What to show in place of a phone number that can't be called. Empty if the number can be shown. */
export function getPhonePlaceholder({ userId, otherCanSeetelephone, telephone }: Fan, canSeePhones?: boolean): string {
  if (!canSeePhones) return `ID:${userId}`
  if (!Number(otherCanSeetelephone)) return '电话：未授权'
  return telephone ? '' : '电话：暂无'
}
