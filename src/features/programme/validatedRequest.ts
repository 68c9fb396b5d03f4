import type { Fields } from '@/apis/http'
import { INVALID_REQUEST, ZarvicError } from './errors'
import { isValidId } from './values'

interface ValidatedRequest<T> {
  /** The ids to send. Each has to be one that the server can store. */
  ids: Record<string, number>
  /** Other fields to send. */
  extraFields?: Fields
  /** Fields that the response has to contain with the same values. By default, these are the ids. */
  expectedFields?: Fields
  isValidResponse(response: T): boolean
  /** The code of the error that is thrown if the response is invalid. */
  invalidResponseCode: string
}

/**
 * Calls an endpoint of the class programme. Throws a `ZarvicError` if an id is invalid, without sending anything, and
 * also if the response is invalid or doesn't belong to the request.
 */
export async function sendValidatedRequest<T extends object>(
  endpoint: (fields: Fields) => Promise<T | null>,
  { ids, extraFields, expectedFields = ids, isValidResponse, invalidResponseCode }: ValidatedRequest<T>,
): Promise<T> {
  const areIdsValid = Object.values(ids).every(isValidId)
  if (!areIdsValid) throw new ZarvicError(INVALID_REQUEST)

  const response = await endpoint({ ...ids, ...extraFields })
  if (!response) throw new ZarvicError(invalidResponseCode)
  const responseFields = response as Fields
  const belongsToRequest = Object.entries(expectedFields).every(([name, value]) => responseFields[name] === value)
  if (!belongsToRequest || !isValidResponse(response)) throw new ZarvicError(invalidResponseCode)
  return response
}
