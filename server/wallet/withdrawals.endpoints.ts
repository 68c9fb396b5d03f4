/** The endpoints with which users withdraw the money that they have earned with the orders and tips of others. */

import { WITHDRAWAL_METHOD } from '../../src/apis/records/wallet'
import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { sendAsMilliseconds } from '../core/time'
import { formatYuan } from '../database/payment/orders'
import { addWithdrawal, getRewardAccount, getTotalCents, MIN_WITHDRAWAL_CENTS } from '../database/wallet/withdrawals'

const getOwnRewardAccount = ({ db, requireUser }: Call) => getRewardAccount(db, requireUser().userId)

/** Returns the rewards that the user can withdraw now. Rejects the call if a withdrawal isn't possible. */
function requireNextWithdrawal(call: Call) {
  const { hasWithdrawalInReview, nextWithdrawal } = getOwnRewardAccount(call)
  if (hasWithdrawalInReview) throwRejection('您有一笔提现正在审核中')
  const isBelowMinimum = getTotalCents(nextWithdrawal) < MIN_WITHDRAWAL_CENTS
  if (isBelowMinimum) throwRejection(`提现金额不能小于${MIN_WITHDRAWAL_CENTS / 100}元`)
  return nextWithdrawal
}

/** Rejects the call if the user hasn't chosen where the money goes, or if details of the Alipay account are missing. */
function assertMethodIsValid({ fields }: Call) {
  const { rewardType: method, name, account: alipayAccount } = fields
  const isAlipay = method === String(WITHDRAWAL_METHOD.ALIPAY)
  const isWechat = method === String(WITHDRAWAL_METHOD.WECHAT)
  if (!isAlipay && !isWechat) throwRejection('请选择提现方式')
  const hasAlipayDetails = Boolean(name && alipayAccount)
  if (isAlipay && !hasAlipayDetails) throwRejection('请填写支付宝姓名和账号')
}

export default defineEndpoints({
  /** The totals above the user's sales. Here, `rewardHistory` is the number of withdrawals. */
  myReward: (call) => {
    const { nextWithdrawal, earnedCents, withdrawals, hasWithdrawalInReview } = getOwnRewardAccount(call)
    return {
      unusedMoney: formatYuan(getTotalCents(nextWithdrawal)),
      allMoney: formatYuan(earnedCents),
      rewardHistory: withdrawals.length,
      locked: hasWithdrawalInReview,
    }
  },

  /** The amount in the withdrawal form. */
  rewardSetting: (call) => {
    const { nextWithdrawal } = getOwnRewardAccount(call)
    return { unusedMoney: formatYuan(getTotalCents(nextWithdrawal)) }
  },

  /** The app checks this before it opens the withdrawal form. */
  ifCanWithdrawal: (call) => {
    requireNextWithdrawal(call)
    return true
  },

  applyWithdrawal: (call) => {
    const nextWithdrawal = requireNextWithdrawal(call)
    assertMethodIsValid(call)
    addWithdrawal(call.db, call.requireUser().userId, nextWithdrawal)
  },

  /** The list of the user's withdrawals. */
  rewardHistory: (call) => {
    const { withdrawals, withdrawnCents } = getOwnRewardAccount(call)
    const withdrawalsOnPage = paginate(withdrawals, call.fields.pageNumber, call.fields.pageSize)
    return {
      usedMoney: formatYuan(withdrawnCents),
      rewardHistory: withdrawalsOnPage.map((withdrawal) => ({
        id: withdrawal.id,
        handDatetime: sendAsMilliseconds(withdrawal.createdAt),
        money: formatYuan(getTotalCents(withdrawal)),
        status: withdrawal.status,
        courseMoney: formatYuan(withdrawal.onlineCents),
        companyAmount: formatYuan(withdrawal.companyCents),
        remark: withdrawal.failureReason,
      })),
    }
  },
})
