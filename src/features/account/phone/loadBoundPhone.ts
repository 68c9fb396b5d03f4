import { fetchSettings } from '@/apis/account'
import { undefinedIfRejected } from '@/apis/http'

/**
 * Loads the phone number of the user's account. Resolves with an empty string if there is none: the server then rejects
 * the request.
 */
export async function loadBoundPhone(): Promise<string> {
  const response = await undefinedIfRejected(fetchSettings(undefined, { ignoreToast: true }))
  return response?.telephone ?? ''
}
