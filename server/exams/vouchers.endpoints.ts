/*
 * Answers a request for the user's vouchers for one exam, with the rules of use as HTML. Amounts,
 * expiry times and states are converted for the app on each request.
 */
import { defineEndpoints } from '../core/endpoints'
import { sendAsMilliseconds } from '../core/time'
import { requireExam } from '../database/exams/exams'
import { getVouchersForExam, getVoucherState } from '../database/exams/vouchers'
import { toYuan } from '../database/payment/orders'
import { toNumberedParagraphs } from './numberedParagraphs'

/**
 * Numbers come from the position here, starting at 1, so reordering lines renumbers them.
 */
const VOUCHER_RULES = [
  '抵扣券通过参加实战班获得，仅限本人使用。',
  '报名时自动抵扣，每次限用一张。',
  '过期作废，不可兑换现金。',
]

export default defineEndpoints({
  /** The user's vouchers for an exam. The API calls them coupons. */
  couponList: ({ db, requireUser, fields }) => {
    // Both the title and the selection of vouchers depend on this exam.
    const exam = requireExam(fields.certExamId)
    return {
      certTitle: exam.title,
      couponDesc: toNumberedParagraphs(VOUCHER_RULES),
      praCertCouponVoList: getVouchersForExam(db, requireUser().userId, exam).map((voucher) => ({
        couponPrice: toYuan(voucher.amount),
        expireTime: sendAsMilliseconds(voucher.expiresAt),
        activityTitle: voucher.classTitle,
        state: getVoucherState(db, voucher),
      })),
    }
  },
})
