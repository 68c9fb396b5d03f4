import { sendUnsigned, isSuccess } from '@/apis/unsigned'
import { config } from '@/config'
import { normalizeBaseUrl } from '@/utils/origins'
import { throwTryLaterError } from './errors'
import { getSourceType, shouldValidateReauthToken, type EntryOptions } from './options'

const LOGIN_REJECTED_STATUSES = [401, 403]

/**
 * Asks the server whether the login is still valid. That is only necessary if the user re-enters a room. Returns false
 * if the server has rejected the login, and throws if it hasn't responded properly.
 */
export async function validateLiveEntryToken(options: EntryOptions, token: string): Promise<boolean> {
  if (!shouldValidateReauthToken(options)) return true
  if (!token.trim()) return false
  const url = `${normalizeBaseUrl(config.API)}/vlmr/web/user/v1.0/liveValidateSession`
  const request = sendUnsigned<{ userId: unknown; thirdUserId: unknown }>(url, {
    // The server expects the token in both fields.
    form: { velmoraToken: token, token, sourceType: getSourceType(options) },
  })
  const { status, body } = await request.catch(throwTryLaterError)
  if (LOGIN_REJECTED_STATUSES.includes(status)) return false
  // The login page of a public Wi-Fi also has status 200, but isn't JSON.
  const isFromServer = status === 200 && Object.keys(body).length > 0
  if (!isFromServer) throwTryLaterError()
  const hasUserId = Boolean(body.data?.userId || body.data?.thirdUserId)
  return isSuccess(body) || hasUserId
}
