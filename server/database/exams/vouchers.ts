/** The mock server's vouchers, which reduce the price of the online exam. */

import { VOUCHER_STATE } from '../../../src/apis/records/exams'
import type { Database } from '../../core/database'
import type { Voucher } from './candidateRecord'
import { getCandidate } from './candidates'
import { ONLINE_EXAM, type Exam } from './exams'

export function getVoucherState(db: Database, { isUsed, expiresAt }: Voucher) {
  if (isUsed) return VOUCHER_STATE.USED
  return expiresAt > db.now() ? VOUCHER_STATE.VALID : VOUCHER_STATE.EXPIRED
}

/** Returns the user's vouchers for an exam, including used and expired ones. Only the online exam has vouchers. */
export function getVouchersForExam(db: Database, userId: number, exam: Exam): Voucher[] {
  return exam === ONLINE_EXAM ? getCandidate(db, userId).vouchers : []
}

export function findValidVoucher(db: Database, userId: number, exam: Exam): Voucher | undefined {
  return getVouchersForExam(db, userId, exam).find((voucher) => getVoucherState(db, voucher) === VOUCHER_STATE.VALID)
}
