import { FAN_SORT, type Fan } from '@/apis/records/referral'
import { toTheMinute } from '@/utils/dates'
import { firstLetters, letters } from '@/utils/shorten'

interface Sorting {
  type: string
  orderby: 'asc' | 'desc'
}
export const NEWEST_FIRST: Sorting = { type: FAN_SORT.TIME, orderby: 'desc' }

/** A new column starts descending, the chosen one turns round, and phones have only the one order. */
export function sortedBy(type: string, now: Sorting): Sorting {
  if (type !== now.type) return { type, orderby: 'desc' }
  return type === FAN_SORT.PHONE ? now : { type, orderby: now.orderby === 'asc' ? 'desc' : 'asc' }
}

/** The dots take the place of the last letter that would have fitted. */
export const fitted = (text: string | undefined, most: number) =>
  letters(text).length > most ? `${firstLetters(text, most - 1)}...` : text

export const SORTS = [
  { type: FAN_SORT.TIME, label: '关注时间', fact: (fan: Fan) => toTheMinute(fan.recommendDatetime) },
  { type: FAN_SORT.SPENDING, label: '奖励金额', fact: (fan: Fan) => `总消费：¥${fan.totalCost ?? 0}` },
  { type: FAN_SORT.FANS, label: '帮助人数', fact: (fan: Fan) => `${fan.funsCounts ?? 0}人` },
  { type: FAN_SORT.PHONE, label: '电话号码', fact: (fan: Fan) => `ID:${fan.userId}` },
]

/** What stands in the place of a number that can't be called; empty where there is one. */
export function insteadOfPhone({ userId, otherCanSeetelephone, telephone }: Fan, seesPhones?: boolean): string {
  if (!seesPhones) return `ID:${userId}`
  if (!Number(otherCanSeetelephone)) return '电话：未授权'
  return telephone ? '' : '电话：暂无'
}
