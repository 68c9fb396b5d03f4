/** What the lists of buyers show. Only companies see the commission and the assistant. */

import { describe, expect, test } from 'vitest'
import { SALE_TYPE, REFUND_DEDUCTION_STATUS, TRAINING_SALE_STATE } from '@/apis/records/performanceSheets'
import {
  describeClassBuyer,
  describeDeduction,
  describeTrainingBuyer,
  type BuyerDetails,
} from '@/features/referral/buyers'

/** The refund fields only count if the state of the sale says that it was refunded. */
const SALE = {
  commission: 12.346,
  payAmount: 88,
  refundPrice: 88,
  refundTime: 1,
  isConfirm: 0,
  type: SALE_TYPE.RETRAIN,
}

/** The server marks refunded sales of classes with `orderState`, and those of trainings with `state`. */
const REFUNDED_CLASS_SALE = { ...SALE, orderState: 1 }
/**
 * Has `state` but no `orderState`, so each kind of sale is recognised by its own field alone.
 */
const REFUNDED_TRAINING_SALE = { ...SALE, state: TRAINING_SALE_STATE.REFUNDED }

const COMPANY_VIEW = { isCompanyView: true }
const ASSISTANT_VIEW = { isCompanyView: false }

/**
 * Keeps the labels in their order on the page, so the tests below fix which rows appear and where,
 * but not their values.
 */
const getLabels = ({ rows }: BuyerDetails) => rows.map(([label]) => label)
const getTags = ({ tags }: BuyerDetails) => tags.map(({ text }) => text)

describe('the buyer of a class', () => {
  test('the buyer of a class has tags for the type of the sale, and for an unconfirmed period', () => {
    // `isConfirm: 0` gives the first tag and `type` the second. The refund fields of `SALE` are
    // filled as well, but add no tag.
    expect(getTags(describeClassBuyer(SALE, ASSISTANT_VIEW))).toEqual(['未确认', '复训'])
  })

  test('assistants see no commission for the buyer of a class', () => {
    // The sale does carry a commission of 12.346, so it is the view that leaves it out.
    expect(describeClassBuyer(SALE, ASSISTANT_VIEW).commission).toBeUndefined()
  })

  test('after a refund, the buyer of a class has a lost commission and the details of the refund', () => {
    // The sale is still unconfirmed and a retraining, but the refund tag replaces both other tags.
    // Rounding the commission of 12.346 would give 12.35.
    const buyer = describeClassBuyer(REFUNDED_CLASS_SALE, COMPANY_VIEW)
    expect(getTags(buyer)).toEqual(['已退款'])
    // The third decimal is cut off, not rounded.
    expect(buyer.commission).toEqual({ text: '¥-12.34', tone: 'loss' })
    expect(getLabels(buyer)).toEqual(['支付金额：', '退款金额：', '退款时间:', '助教：'])
  })
})

describe('the buyer of a training', () => {
  test('the buyer of a training has no tag before a refund, whatever the fields for classes say', () => {
    // The sale has `orderState: 1`, `isConfirm: 0` and a `type`, each of which gives a class buyer
    // a tag, but no `state`.
    expect(getTags(describeTrainingBuyer(REFUNDED_CLASS_SALE, COMPANY_VIEW))).toEqual([])
  })

  test('after a refund, the buyer of a training has a tag, but no details of the refund', () => {
    const buyer = describeTrainingBuyer(REFUNDED_TRAINING_SALE, ASSISTANT_VIEW)
    expect(getTags(buyer)).toEqual(['已退款'])
    // `refundPrice` and `refundTime` are set in the sale, yet their rows stay away.
    expect(getLabels(buyer)).toEqual(['支付金额：'])
  })
})

describe('a deduction because of a refund', () => {
  // Has nothing but the status, so the rows must appear even when their values are missing.
  const REFUND = { status: REFUND_DEDUCTION_STATUS }
  const BUYER_LABELS = ['姓名：', '电话：', '支付金额：', '支付时间：']

  test('a deduction shows when the buyer got the money back', () => {
    const deduction = describeDeduction(REFUND, { ...ASSISTANT_VIEW, showsRefundAmount: false })
    expect(getLabels(deduction)).toEqual([...BUYER_LABELS, '退款时间:'])
  })

  test('a deduction also shows the refunded amount if `showsRefundAmount` is true', () => {
    const deduction = describeDeduction(REFUND, { ...ASSISTANT_VIEW, showsRefundAmount: true })
    // The amount goes between the details of the buyer and the time of the refund.
    expect(getLabels(deduction)).toEqual([...BUYER_LABELS, '退款金额：', '退款时间:'])
  })
})
