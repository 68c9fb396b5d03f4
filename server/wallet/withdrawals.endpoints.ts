import { WITHDRAWAL_METHOD, WITHDRAWAL_STATUS } from '../../src/apis/records/wallet'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { inMilliseconds } from '../core/time'
import { formatYuan } from '../database/payment/orders'
import { getRewardAccount, getTotalCents, MIN_WITHDRAWAL_CENTS, getWithdrawals } from '../database/wallet/withdrawals'

/** Users withdraw the money that they have earned with orders of others. */

const getOwnAccount = ({ db, requireUser }: Call) => getRewardAccount(db, requireUser().userId)

/** Returns the rewards that the user can withdraw. Rejects the call if they can't withdraw anything now. */
function requireWithdrawable(call: Call) {
  const { isUnderReview, withdrawable } = getOwnAccount(call)
  if (isUnderReview) rejectRequest('您有一笔提现正在审核中')
  const isBelowMinimum = getTotalCents(withdrawable) < MIN_WITHDRAWAL_CENTS
  if (isBelowMinimum) rejectRequest(`提现金额不能小于${MIN_WITHDRAWAL_CENTS / 100}元`)
  return withdrawable
}

function assertMethodValid({ fields: { rewardType: method, name, account } }: Call) {
  const isAlipay = method === String(WITHDRAWAL_METHOD.ALIPAY)
  const isWechat = method === String(WITHDRAWAL_METHOD.WECHAT)
  if (!isAlipay && !isWechat) rejectRequest('请选择提现方式')
  const hasAccount = Boolean(name && account)
  if (isAlipay && !hasAccount) rejectRequest('请填写支付宝姓名和账号')
}

export default defineEndpoints({
  myReward: (call) => {
    const { withdrawable, earnedCents, withdrawals: ownWithdrawals, isUnderReview } = getOwnAccount(call)
    return {
      unusedMoney: formatYuan(getTotalCents(withdrawable)),
      allMoney: formatYuan(earnedCents),
      rewardHistory: ownWithdrawals.length,
      locked: isUnderReview,
    }
  },
  rewardSetting: (call) => ({ unusedMoney: formatYuan(getTotalCents(getOwnAccount(call).withdrawable)) }),

  ifCanWithdrawal: (call) => {
    requireWithdrawable(call)
    return true
  },
  applyWithdrawal: (call) => {
    const withdrawable = requireWithdrawable(call)
    assertMethodValid(call)
    getWithdrawals(call.db).push({
      id: call.db.createId(),
      userId: call.requireUser().userId,
      createdAt: call.db.now(),
      status: WITHDRAWAL_STATUS.IN_REVIEW,
      ...withdrawable,
    })
  },

  rewardHistory: (call) => {
    const { withdrawals: ownWithdrawals, withdrawnCents } = getOwnAccount(call)
    const page = paginate(ownWithdrawals, call.fields.pageNumber, call.fields.pageSize)
    return {
      usedMoney: formatYuan(withdrawnCents),
      rewardHistory: page.map((withdrawal) => ({
        id: withdrawal.id,
        handDatetime: inMilliseconds(withdrawal.createdAt),
        money: formatYuan(getTotalCents(withdrawal)),
        status: withdrawal.status,
        courseMoney: formatYuan(withdrawal.onlineCents),
        companyAmount: formatYuan(withdrawal.companyCents),
        remark: withdrawal.failureReason,
      })),
    }
  },
})
