import { PAYOUT, WITHDRAWAL_STATUS } from '../../src/apis/records/wallet'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { inMilliseconds } from '../core/time'
import { formatYuan } from '../database/payment/orders'
import { getTotalAmount, MIN_WITHDRAWAL_CENTS, getRewardAccount, withdrawals } from '../database/wallet/withdrawals'

const getOwnAccount = ({ db, requireUser }: Call) => getRewardAccount(db, requireUser().userId)

function getWithdrawableRewards(call: Call) {
  const { locked, usable } = getOwnAccount(call)
  if (locked) rejectRequest('您有一笔提现正在审核中')
  if (getTotalAmount(usable) < MIN_WITHDRAWAL_CENTS) rejectRequest(`提现金额不能小于${MIN_WITHDRAWAL_CENTS / 100}元`)
  return usable
}

export default defineEndpoints({
  myReward: (call) => {
    const { usable, earned, withdrawals: own, locked } = getOwnAccount(call)
    return {
      unusedMoney: formatYuan(getTotalAmount(usable)),
      allMoney: formatYuan(earned),
      rewardHistory: own.length,
      locked,
    }
  },
  rewardSetting: (call) => ({ unusedMoney: formatYuan(getTotalAmount(getOwnAccount(call).usable)) }),
  ifCanWithdrawal: (call) => Boolean(getWithdrawableRewards(call)),

  applyWithdrawal: (call) => {
    const { db, fields } = call
    const usable = getWithdrawableRewards(call)
    if (fields.rewardType === String(PAYOUT.ALIPAY)) {
      if (!fields.name || !fields.account) rejectRequest('请填写支付宝姓名和账号')
    } else if (fields.rewardType !== String(PAYOUT.WECHAT)) rejectRequest('请选择提现方式')
    const { userId } = call.requireUser()
    withdrawals(db).push({
      id: db.createId(),
      userId,
      time: db.now(),
      status: WITHDRAWAL_STATUS.IN_REVIEW,
      ...usable,
    })
  },

  rewardHistory: (call) => {
    const { withdrawals: own, paidOut } = getOwnAccount(call)
    const rewardHistory = paginate(own, call.fields.pageNumber, call.fields.pageSize).map((one) => ({
      id: one.id,
      handDatetime: inMilliseconds(one.time),
      money: formatYuan(getTotalAmount(one)),
      status: one.status,
      courseMoney: formatYuan(one.online),
      companyAmount: formatYuan(one.company),
      remark: one.remark,
    }))
    return { usedMoney: formatYuan(paidOut), rewardHistory }
  },
})
