import { PAYOUT, WITHDRAWAL_STATUS } from '../../src/apis/records/wallet'
import { family, pageOf, refuse, type Call } from '../core/family'
import { inMs } from '../core/time'
import { yuan } from '../world/payment/orders'
import { amountOf, MINIMUM, purseOf, withdrawals } from '../world/wallet/withdrawals'

const myPurse = ({ world, me }: Call) => purseOf(world, me().userId)

function withdrawable(call: Call) {
  const { locked, usable } = myPurse(call)
  if (locked) refuse(1, '您有一笔提现正在审核中')
  if (amountOf(usable) < MINIMUM) refuse(1, `提现金额不能小于${MINIMUM / 100}元`)
  return usable
}

export default family({
  myReward: (call) => {
    const { usable, earned, withdrawals: own, locked } = myPurse(call)
    return { unusedMoney: yuan(amountOf(usable)), allMoney: yuan(earned), rewardHistory: own.length, locked }
  },
  rewardSetting: (call) => ({ unusedMoney: yuan(amountOf(myPurse(call).usable)) }),
  ifCanWithdrawal: (call) => Boolean(withdrawable(call)),

  applyWithdrawal: (call) => {
    const { world, fields } = call
    const usable = withdrawable(call)
    if (fields.rewardType === String(PAYOUT.ALIPAY)) {
      if (!fields.name || !fields.account) refuse(1, '请填写支付宝姓名和账号')
    } else if (fields.rewardType !== String(PAYOUT.WECHAT)) refuse(1, '请选择提现方式')
    const { userId } = call.me()
    withdrawals(world).push({
      id: world.id(),
      userId,
      time: world.now(),
      status: WITHDRAWAL_STATUS.IN_REVIEW,
      ...usable,
    })
  },

  rewardHistory: (call) => {
    const { withdrawals: own, paidOut } = myPurse(call)
    const rewardHistory = pageOf(own, call.fields.pageNumber, call.fields.pageSize).map((one) => ({
      id: one.id,
      handDatetime: inMs(one.time),
      money: yuan(amountOf(one)),
      status: one.status,
      courseMoney: yuan(one.online),
      companyAmount: yuan(one.company),
      remark: one.remark,
    }))
    return { usedMoney: yuan(paidOut), rewardHistory }
  },
})
