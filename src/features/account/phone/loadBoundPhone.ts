import { settings } from '@/apis/account'
import { isRejection } from '@/apis/http'

/**
 * Resolves with the phone number of the user's account. The text is empty if there is none: then the server rejects the
 * request.
 */
export async function loadBoundPhone(): Promise<string> {
  try {
    const response = await settings(undefined, { ignoreToast: true })
    return response?.telephone ?? ''
  } catch (error) {
    if (isRejection(error)) return ''
    throw error
  }
}
