import { describe, expect, test } from 'vitest'
import { PERFORMANCE_SALE_TYPE, TICKET_STATE } from '@/apis/records/performanceSheets'
import {
  describeClassBuyer,
  describeDeduction,
  describeTrainingBuyer,
  type BuyerDetails,
} from '@/features/referral/buyers'

/** What the lists of buyers show. Only companies see the commission and the assistant. */

const SALE = {
  commission: 12.346,
  payAmount: 88,
  refundPrice: 88,
  refundTime: 1,
  isConfirm: 0,
  type: PERFORMANCE_SALE_TYPE.RETRAIN,
}
/** The value of `orderState` for a refunded sale. */
const REFUNDED = 1
const IS_COMPANY_VIEW = true
const IS_ASSISTANT_VIEW = false

const getLabels = ({ facts }: BuyerDetails) => facts.map(([label]) => label)

describe('the buyer of a class', () => {
  test('has tags for the type of the sale, and for an unconfirmed period', () => {
    const { tags } = describeClassBuyer(SALE, IS_ASSISTANT_VIEW)
    expect(tags.map(({ text }) => text)).toEqual(['未确认', '复训'])
  })

  test('has no commission in the view of an assistant', () => {
    expect(describeClassBuyer(SALE, IS_ASSISTANT_VIEW).commission).toBeUndefined()
  })

  test('has the refund and a lost commission after a refund', () => {
    const buyer = describeClassBuyer({ ...SALE, orderState: REFUNDED }, IS_COMPANY_VIEW)
    expect(buyer.tags.map(({ text }) => text)).toEqual(['已退款'])
    expect(buyer.commission).toEqual({ text: '¥-12.34', tone: 'loss' })
    expect(getLabels(buyer)).toEqual(['支付金额：', '退款金额：', '退款时间:', '助教：'])
  })
})

describe('the buyer of a training', () => {
  test('has no tag, because the server sends `state` instead of `orderState`', () => {
    expect(describeTrainingBuyer({ ...SALE, orderState: REFUNDED }, IS_COMPANY_VIEW).tags).toEqual([])
  })

  test('has no facts about a refund', () => {
    const buyer = describeTrainingBuyer({ ...SALE, state: TICKET_STATE.REFUNDED }, IS_ASSISTANT_VIEW)
    expect(getLabels(buyer)).toEqual(['支付金额：'])
  })
})

test('a deduction shows when the sale was refunded, and the amount only on request', () => {
  const options = { isCompanyView: IS_ASSISTANT_VIEW, showsRefundAmount: false }
  expect(getLabels(describeDeduction({ status: 1 }, options))).toEqual([
    '姓名：',
    '电话：',
    '支付金额：',
    '支付时间：',
    '退款时间:',
  ])
})
