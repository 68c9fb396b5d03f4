/**
 * Checks for actions that need a login, or an account with a phone number. `requireLogin`, `requirePhone` and
 * `requireLoginAndPhoneNumber` return immediately whether the action may go on. If not, they ask the user to log in or
 * to add a phone number, and the caller stops:
 *
 *     if (!requireLoginAndPhoneNumber()) return
 */

import { reactive, watch } from 'vue'
import { RequestError } from '@/apis/http'
import { topPage } from '@/navigation'
import { isIos } from '@/platform/system'
import { openLogin } from './loginPage'
import { isLoggedIn, lacksPhoneNumber } from './session'

interface LoginOptions {
  /** If true, the action is open to guests on iOS. */
  allowIosGuestBrowse?: boolean
}

export function requireLogin({ allowIosGuestBrowse = false }: LoginOptions = {}): boolean {
  if (isLoggedIn() || (isIos() && allowIosGuestBrowse)) return true
  void openLogin()
  return false
}

/**
 * Returns whether the user has a phone number, and asks for one if not. Pages that know more about the account than the
 * session does pass `isPhoneMissing` themselves.
 */
export function requirePhone(isPhoneMissing = lacksPhoneNumber()): boolean {
  if (!isPhoneMissing) return true
  openPhonePrompt({ isMandatory: false })
  return false
}

export function requireLoginAndPhoneNumber(options: LoginOptions = {}): boolean {
  if (!requireLogin(options)) return false
  const isIosGuest = !isLoggedIn() // and has no account to which a phone number could belong
  return isIosGuest || requirePhone()
}

/**
 * Does the same as `requireLogin`, but throws if nobody is logged in. For functions that load the data of a page: a
 * user who doesn't log in then finds a login button on the page.
 */
export function requireLoginOrThrow() {
  if (!requireLogin()) throw new RequestError('请先登录', 'loginExpired')
}

/**
 * The state of the dialog that asks the user to add a phone number. If it is mandatory, the user can only add one or
 * leave the page.
 */
export const phonePrompt = reactive({ isShown: false, isMandatory: false })

// Not in `PhonePrompt.vue`, because the user may leave the page while the code of that component is still loading. A
// mandatory prompt would then open on the next page, and the user could not leave a tab any more.
watch(
  topPage,
  () => {
    phonePrompt.isShown = false
  },
  { flush: 'sync' }, // immediately, so that a prompt for the new page stays open
)

export const showMandatoryPhonePrompt = () => openPhonePrompt({ isMandatory: true })

function openPhonePrompt({ isMandatory }: { isMandatory: boolean }) {
  if (!isLoggedIn()) {
    void openLogin() // which also asks for a phone number
    return
  }
  Object.assign(phonePrompt, { isShown: true, isMandatory })
}
