/** Tests the items that users choose and buy when they register for an exam. */

import { describe, expect, test } from 'vitest'
import { EXAM_KIND, EXAM_STATE } from '@/apis/records/exams'
import { getInitialItemIds, sumPrices } from '@/features/exams/registration/examItems'

describe('the price of the registration', () => {
  // Prices go in as yuan and come out as whole cents. In floating point, 0.1 + 0.2 is
  // 0.30000000000000004, and `toBe` accepts nothing but exactly 30.
  test('the price of a registration has no rounding errors', () => {
    const items = [
      { itemId: 1, entryPrice: 0.1 },
      { itemId: 2, entryPrice: 0.2 },
    ]
    expect(sumPrices(items).total, 'in cents').toBe(30)
  })

  // A voucher can't make the total negative: 50 − 80 would be −30 yuan, but the total stops at 0.
  // The original total ignores the voucher and accepts a price given as text, so '99' becomes 9900
  // cents.
  test('the price is zero if the voucher is worth more than the item', () => {
    const originalPrice = '99'
    const item = { itemId: 1, entryPrice: 50, couponPrice: 80, scribingPrice: originalPrice }
    expect(sumPrices([item])).toEqual({ total: 0, originalTotal: 9900 })
  })
})

describe('the item that is chosen when the form opens', () => {
  const BOUGHT_ITEM = { itemId: 1, examState: EXAM_STATE.REGISTERED }
  const OPEN_ITEM = { itemId: 2, examState: EXAM_STATE.OPEN }

  test('the only item of the online exam is chosen, even if the user has bought it', () => {
    const exam = { activityType: EXAM_KIND.ONLINE, itemPriceList: [BOUGHT_ITEM] }
    expect(getInitialItemIds(exam)).toEqual([BOUGHT_ITEM.itemId])
  })

  // The bought item comes first in the list, so simply taking the first item would fail here.
  test('the first item of an on-site exam that the user can still buy is chosen', () => {
    const exam = { activityType: EXAM_KIND.ON_SITE, itemPriceList: [BOUGHT_ITEM, OPEN_ITEM] }
    expect(getInitialItemIds(exam)).toEqual([OPEN_ITEM.itemId])
  })

  // The result is an empty list, without falling back to a bought item as for an online exam.
  test('no item is chosen if the user has bought all items of an on-site exam', () => {
    expect(getInitialItemIds({ activityType: EXAM_KIND.ON_SITE, itemPriceList: [BOUGHT_ITEM] })).toEqual([])
  })
})
