import { createInvalidResponseError } from '@/apis/http'
import type { LoginResult } from '@/apis/records/login'
import { toast } from '@/platform/feedback'
import { getAppVersion } from '@/platform/appVersion'
import { getSystemInfo } from '@/platform/system'
import { startSession } from '@/store/session'
import { openLaunchLink } from './launchLink'
import { goBackOrHome } from './leavePage'
import { followPromoter } from './promotion'
import { saveMemberCid as registerPushId } from './pushId'
import { switchToUser } from './userSwitch'

/** Returns the fields about the phone that the server expects in each login request. */
export async function getDeviceFields() {
  const [{ name: version }, { model: device }] = await Promise.all([getAppVersion(), getSystemInfo()])
  return { version, device }
}

/**
 * Starts the session after any kind of login. Throws if the response has no token, and keeps the current session in
 * that case. `isSamePerson` means that the user changes to another account of their own.
 */
export function completeLogin(response: LoginResult | null | undefined, { isSamePerson = false } = {}) {
  if (!response?.token) throw createInvalidResponseError()
  // This compares the new user with the previous one, so it has to run before the new session starts.
  switchToUser(response.userinfo?.userId, { isSamePerson })
  const isStored = startSession(response) // Pages whose requests failed without a login now load again by themselves.
  if (!isStored) toast('手机存储空间不足，下次打开时需要重新登录', 2500)
  // These two send requests for the new user.
  void registerPushId()
  followPromoter()
}

/** Closes the login pages. If a link from outside has opened the app and had to wait for the login, opens it now. */
export async function leaveLoginPages() {
  await goBackOrHome()
  await openLaunchLink()
}
