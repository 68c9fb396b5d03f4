/**
 * When users delete their account, a cooling-off period (冷静期) begins, in which they can cancel the deletion. As soon as
 * no deletion is pending anymore, the server responds to requests about the deletion with one of the codes below.
 */

import { cancelCalmPage } from '@/apis/account'
import { RESPONSE_CODE } from '@/apis/http'

/** The account isn't waiting for its deletion, for example because the user has canceled the deletion. */
const NO_PENDING_DELETION = 20003
/** The period has ended, and the account is gone. */
const ACCOUNT_DELETED = 20004

export const isAccountDeleted = (code: number | undefined) => code === ACCOUNT_DELETED
export const isCoolingOffOver = (code: number | undefined) => code === NO_PENDING_DELETION || code === ACCOUNT_DELETED

/** Asks the server whether the user's account is waiting for its deletion. */
export async function isCoolingOff(): Promise<boolean | 'unknown'> {
  const { code } = await cancelCalmPage()
  if (code === RESPONSE_CODE.SUCCESS) return true
  return isCoolingOffOver(code) ? false : 'unknown'
}
