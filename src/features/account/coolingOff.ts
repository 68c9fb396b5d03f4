/**
 * When users delete their account, a cooling-off period (冷静期) begins, in which they can cancel the deletion. When no
 * deletion is pending, the server rejects requests about it with one of the codes in `DELETION_ERROR`.
 */

import { loadCoolingOffPeriod } from '@/apis/account'
import { RESPONSE_CODE } from '@/apis/http'
import { DELETION_ERROR } from '@/apis/records/account'

/** Asks the server whether the user's account is waiting for its deletion. */
export async function isCoolingOff(): Promise<boolean | 'unknown'> {
  const { code } = await loadCoolingOffPeriod()
  if (code === RESPONSE_CODE.SUCCESS) return true
  const isOver = code === DELETION_ERROR.NOT_PENDING || code === DELETION_ERROR.ACCOUNT_DELETED
  return isOver ? false : 'unknown'
}
