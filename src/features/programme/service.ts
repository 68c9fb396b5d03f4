import type { Fields } from '@/apis/http'
import { PROGRAMME } from './contents'
import { ZarvicError } from './errors'
import { validStudentId } from './values'

interface Asking<T> {
  /** Sent, and each has to be an id that the server can take. */
  ids: Record<string, number>
  /** Sent as well; `valid` says whether they may be. */
  more?: Fields
  valid?: boolean
  /** The fields that the answer has to repeat, as the same kind of value; by default the ids. */
  echo?: Fields
  shaped(answer: T): boolean
  /** The code for an answer that fails these checks. */
  invalid: string
}

/** Nothing goes out with a bad argument, and no answer gets through that speaks of something else. */
export async function askChecked<T extends object>(
  endpoint: (fields: Fields) => Promise<T | null>,
  { ids, more, valid = true, echo = ids, shaped, invalid }: Asking<T>,
): Promise<T> {
  if (!valid || !Object.values(ids).every(validStudentId)) throw new ZarvicError('ZV_REQUEST_INVALID')
  const answer = await endpoint({ ...ids, ...more })
  const repeats = ([name, value]: [string, unknown]) => (answer as Fields)[name] === value
  if (!answer || !Object.entries(echo).every(repeats) || !shaped(answer)) throw new ZarvicError(invalid)
  return answer
}

export type ZarvicPageContext = typeof PROGRAMME & { activityId: number; periodName: string }

export const pageContext = (activityId: number, periodName?: string): ZarvicPageContext => ({
  ...PROGRAMME,
  activityId,
  periodName: periodName ?? '',
})
