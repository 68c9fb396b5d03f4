/**
 * An exam consists of one or more items (考试项目). Users choose the items for which they register, and pay for each of
 * them.
 */

import { EXAM_STATE, type CertExamSubject, type CertExamPreCheck } from '@/apis/records/exams'
import { toList } from '@/utils/lists'
import { toCents, type Amount } from '@/utils/prices'
import { isOnlineExam } from './examStatus'

/** Whether the user can buy the item, because they haven't bought it yet. */
export const canBuyItem = ({ examState }: CertExamSubject) => Number(examState) === EXAM_STATE.OPEN

/** Returns the items that are chosen when the form opens. The online exam has one item, which the user can't change. */
export function getInitialItemIds(exam: CertExamPreCheck): number[] {
  const firstItem = toList(exam.itemPriceList).find((item) => isOnlineExam(exam) || canBuyItem(item))
  return firstItem ? [firstItem.itemId] : []
}

/** Returns what the items cost, in cents. The original total is shown crossed out. */
export function sumPrices(items: CertExamSubject[]) {
  const price = sumCents(items.map(({ entryPrice }) => entryPrice))
  const discount = sumCents(items.map(({ couponPrice }) => couponPrice))
  return {
    total: Math.max(0, price - discount), // A voucher may be worth more than the item.
    originalTotal: sumCents(items.map(({ scribingPrice }) => scribingPrice)),
  }
}

const sumCents = (amounts: Amount[]) => amounts.reduce<number>((sum, amount) => sum + toCents(amount ?? 0), 0)
