import { RESPONSE_CODE, type Envelope } from '@/apis/http'
import { cancelCalmPage } from '@/apis/member'

/** The time between the wish to delete an account and its end. The server answers for it with codes of its own. */
const NOTHING_PENDING = 20003
const ACCOUNT_GONE = 20004

export const isOver = ({ code }: Pick<Envelope, 'code'>) => code === NOTHING_PENDING || code === ACCOUNT_GONE
export const isAccountGone = ({ code }: Pick<Envelope, 'code'>) => code === ACCOUNT_GONE

/** Nothing where the server says neither. */
export async function isCoolingOff(): Promise<boolean | undefined> {
  const answer = await cancelCalmPage()
  if (answer.code === RESPONSE_CODE.SUCCESS) return true
  return isOver(answer) ? false : undefined
}
