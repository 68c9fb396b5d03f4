import { COOLING_OFF_MS, unfinishedBusiness } from '../database/account/deregistration'
import { isDeleted } from '../core/accountDeletion'
import { defineEndpoints, rejectRequest, rejectWithCode, type Call } from '../core/endpoints'
import { toStudentNumber } from '../core/users'

/** Deleting an account. Until the cooling-off period is over, the user can cancel that. */

const NO_PENDING_DELETION = 20003
const ACCOUNT_DELETED = 20004

export default defineEndpoints({
  applyForLogoutVerify: assertCanDelete,

  calmCreateOrder: (call) => {
    assertCanDelete(call)
    const reason = call.fields.cancelReason || rejectRequest('请选择注销理由')
    call.requireUser().deletion = { at: call.db.now() + COOLING_OFF_MS, reason }
  },

  cancelCalmPage: (call) => ({
    countDown: Math.ceil((getPendingDeletion(call).at - call.db.now()) / 1000),
    studentId: toStudentNumber(call.requireUser().userId),
  }),

  withdrawTheApplication: (call) => {
    getPendingDeletion(call)
    call.requireUser().deletion = undefined
  },
})

/** Rejects the call if the user still has open orders or the like. */
function assertCanDelete({ db, requireUser }: Call) {
  const openItems = new Set(unfinishedBusiness.collect(db, requireUser().userId))
  if (openItems.size) rejectRequest(`您有未完成的${[...openItems].join('、')}，暂时无法注销账号`)
}

function getPendingDeletion({ db, requireUser }: Call) {
  if (isDeleted(db, requireUser())) rejectWithCode(ACCOUNT_DELETED, '冷静期已结束，账号已注销')
  return requireUser().deletion ?? rejectWithCode(NO_PENDING_DELETION, '当前没有注销申请')
}
