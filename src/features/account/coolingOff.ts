import { RESPONSE_CODE, type Envelope } from '@/apis/http'
import { cancelCalmPage } from '@/apis/member'

/**
 * An account isn't deleted at once. In a cooling-off period before that, the user can cancel the deletion. When the period is
 * over, the server's responses have one of these codes.
 */
const NO_PENDING_DELETION = 20003
const ACCOUNT_DELETED = 20004

type CodedResponse = Pick<Envelope, 'code'>

export const isAccountDeleted = ({ code }: CodedResponse) => code === ACCOUNT_DELETED
export const isCoolingOffOver = ({ code }: CodedResponse) => code === NO_PENDING_DELETION || code === ACCOUNT_DELETED

export async function isCoolingOff(): Promise<boolean | 'unknown'> {
  const response = await cancelCalmPage()
  if (response.code === RESPONSE_CODE.SUCCESS) return true
  return isCoolingOffOver(response) ? false : 'unknown'
}
