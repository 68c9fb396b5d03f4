import { COOLING_OFF_MS, unfinishedBusiness } from '../world/account/deregistration'
import { isGone } from '../core/admission'
import { family, refuse, type Call } from '../core/family'
import { studentNumber } from '../core/members'

const NOTHING_PENDING = 20003
const ACCOUNT_GONE = 20004

function mayLeave({ world, me }: Call) {
  const open = new Set(unfinishedBusiness.of(world, me().userId))
  if (open.size) refuse(1, `您有未完成的${[...open].join('、')}，暂时无法注销账号`)
}

function pending({ world, me }: Call) {
  if (isGone(world, me())) refuse(ACCOUNT_GONE, '冷静期已结束，账号已注销')
  return me().leaving ?? refuse(NOTHING_PENDING, '当前没有注销申请')
}

export default family({
  applyForLogoutVerify: mayLeave,

  calmCreateOrder: (call) => {
    mayLeave(call)
    const reason = call.fields.cancelReason || refuse(1, '请选择注销理由')
    call.me().leaving = { at: call.world.now() + COOLING_OFF_MS, reason }
  },

  cancelCalmPage: (call) => ({
    countDown: Math.ceil((pending(call).at - call.world.now()) / 1000),
    studentId: studentNumber(call.me().userId),
  }),

  withdrawTheApplication: (call) => {
    pending(call)
    call.me().leaving = undefined
  },
})
