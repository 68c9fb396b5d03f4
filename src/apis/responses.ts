/** Functions for callers that need a certain record, but can't be sure that the server has it. */

import { createInvalidResponseError, isRejection } from './requestError'

/** For a request whose caller can't go on without data: a successful response without any becomes an error. */
export function requireData<T>(data: T): NonNullable<T> {
  if (data === undefined || data === null) throw createInvalidResponseError()
  return data
}

/**
 * For requests that the server rejects if there is no such record, for example no unpaid order. The server has no code
 * for this, so every rejection counts. Any other error is thrown, since it leaves open whether the record exists.
 */
export async function undefinedIfRejected<T>(request: Promise<T>): Promise<T | undefined> {
  try {
    return await request
  } catch (error) {
    if (isRejection(error)) return undefined
    throw error
  }
}
