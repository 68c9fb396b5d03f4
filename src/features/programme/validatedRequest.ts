import type { Fields } from '@/apis/http'
import { PROGRAMME } from './contents'
import { ZarvicError } from './errors'
import { validStudentId } from './values'

interface ValidatedRequest<T> {
  /** The ids to send. Each has to be one that the server can store. */
  ids: Record<string, number>
  /** Other fields to send. */
  extraFields?: Fields
  /** With `false`, nothing is sent. */
  areExtraFieldsValid?: boolean
  /** Fields that the response has to contain with the same values. By default, these are the ids. */
  echoedFields?: Fields
  isValidResponse(response: T): boolean
  /** The code of the error if the response is invalid. */
  invalidResponseCode: string
}

/**
 * Calls an endpoint of the programme. Rejects invalid arguments before anything is sent, and responses that don't fit
 * the request.
 */
export async function sendValidatedRequest<T extends object>(
  endpoint: (fields: Fields) => Promise<T | null>,
  {
    ids,
    extraFields,
    areExtraFieldsValid = true,
    echoedFields = ids,
    isValidResponse,
    invalidResponseCode,
  }: ValidatedRequest<T>,
): Promise<T> {
  const areIdsValid = Object.values(ids).every(validStudentId)
  if (!areExtraFieldsValid || !areIdsValid) throw new ZarvicError('ZV_REQUEST_INVALID')

  const response = await endpoint({ ...ids, ...extraFields })
  const isEchoed = ([name, value]: [string, unknown]) => (response as Fields)[name] === value
  if (!response || !Object.entries(echoedFields).every(isEchoed) || !isValidResponse(response)) {
    throw new ZarvicError(invalidResponseCode)
  }
  return response
}

export type ZarvicPageContext = typeof PROGRAMME & { activityId: number; periodName: string }

export const createPageContext = (activityId: number, periodName?: string): ZarvicPageContext => ({
  ...PROGRAMME,
  activityId,
  periodName: periodName ?? '',
})
