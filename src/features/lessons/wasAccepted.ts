import { isRejection } from '@/apis/http'

/**
 * Waits for the response to a request that adds or removes a like or a favorite. Returns whether the server has done
 * so. Throws network errors, because then it remains unknown.
 */
export async function wasAccepted(response: Promise<unknown>): Promise<boolean> {
  try {
    // An empty response means that the server hasn't changed anything.
    return Boolean(await response)
  } catch (error) {
    if (isRejection(error)) return false
    throw error
  }
}
