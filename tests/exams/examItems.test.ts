import { describe, expect, test } from 'vitest'
import { EXAM_KIND, EXAM_STATE } from '@/apis/records/exams'
import { getInitialItemIds, sumPrices } from '@/features/exams/registration/examItems'

describe('the price of the registration', () => {
  test('has no rounding errors', () => {
    const items = [
      { itemId: 1, entryPrice: 0.1 },
      { itemId: 2, entryPrice: 0.2 },
    ]
    expect(sumPrices(items).total, 'in cents').toBe(30)
  })

  test('is zero if the voucher is worth more than the item', () => {
    const originalPrice = '99'
    const item = { itemId: 1, entryPrice: 50, couponPrice: 80, scribingPrice: originalPrice }
    expect(sumPrices([item])).toEqual({ total: 0, originalTotal: 9900 })
  })
})

describe('the item that is chosen when the form opens', () => {
  const BOUGHT_ITEM = { itemId: 1, examState: EXAM_STATE.REGISTERED }
  const OPEN_ITEM = { itemId: 2, examState: EXAM_STATE.OPEN }

  test('is the only item of the online exam, even if it is bought', () => {
    const exam = { activityType: EXAM_KIND.ONLINE, itemPriceList: [BOUGHT_ITEM] }
    expect(getInitialItemIds(exam)).toEqual([BOUGHT_ITEM.itemId])
  })

  test('is the first item of an on-site exam that the user can still buy', () => {
    const exam = { activityType: EXAM_KIND.ON_SITE, itemPriceList: [BOUGHT_ITEM, OPEN_ITEM] }
    expect(getInitialItemIds(exam)).toEqual([OPEN_ITEM.itemId])
  })

  test('does not exist if the user has bought all items of an on-site exam', () => {
    expect(getInitialItemIds({ activityType: EXAM_KIND.ON_SITE, itemPriceList: [BOUGHT_ITEM] })).toEqual([])
  })
})
