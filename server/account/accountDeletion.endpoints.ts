/**
 * The endpoints with which users delete their account. The deletion begins with a cooling-off period, in which the user
 * can still cancel it.
 */

import { DELETION_ERROR } from '../../src/apis/records/account'
import { isDeleted } from '../core/accountDeletion'
import { defineEndpoints, throwRejection, throwRejectionWithCode, type Call } from '../core/endpoints'
import { toStudentNumber } from '../core/users'
import { COOLING_OFF_MS, deletionObstacles } from '../database/account/accountDeletion'

export default defineEndpoints({
  /** Rejects the call if the user can't delete the account yet. */
  applyForLogoutVerify: assertCanDeleteAccount,

  /** Starts the cooling-off period. */
  calmCreateOrder: (call) => {
    assertCanDeleteAccount(call)
    const reason = call.fields.cancelReason
    if (!reason) throwRejection('请选择注销理由')
    call.requireUser().deletion = { dueAt: call.db.now() + COOLING_OFF_MS, reason }
  },

  /** How long the user can still cancel the deletion. */
  cancelCalmPage: (call) => ({
    countDown: Math.ceil((requirePendingDeletion(call).dueAt - call.db.now()) / 1000),
    studentId: toStudentNumber(call.requireUser().userId),
  }),

  /** Cancels the deletion. */
  withdrawTheApplication: (call) => {
    requirePendingDeletion(call)
    call.requireUser().deletion = undefined
  },
})

/** Rejects the call if the user still has something to finish, such as open orders. */
function assertCanDeleteAccount({ db, requireUser }: Call) {
  const obstacles = new Set(deletionObstacles.collect(db, requireUser().userId))
  if (obstacles.size) throwRejection(`您有未完成的${[...obstacles].join('、')}，暂时无法注销账号`)
}

/** Returns the deletion that the user can still cancel, or rejects the call if there is none. */
function requirePendingDeletion({ db, requireUser }: Call) {
  const user = requireUser()
  if (isDeleted(db, user)) throwRejectionWithCode(DELETION_ERROR.ACCOUNT_DELETED, '冷静期已结束，账号已注销')
  if (!user.deletion) throwRejectionWithCode(DELETION_ERROR.NOT_PENDING, '当前没有注销申请')
  return user.deletion
}
