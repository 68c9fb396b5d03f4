/**
 * Checks for actions that need a login or a phone number. `requireLogin`, `requirePhone` and `requireLoginAndPhone`
 * return at once whether the action may go on. If not, they ask the user to log in or to add a phone number, and the
 * caller stops:
 *
 *     if (!requireLoginAndPhone()) return
 */

import { reactive } from 'vue'
import { RequestError } from '@/apis/http'
import { isIos } from '@/platform/system'
import { openLogin } from './loginPage'
import { isLoggedIn, lacksPhone } from './session'

interface LoginOptions {
  /** On iOS the action is open to guests as well. */
  allowIosGuestBrowse?: boolean
}

export function requireLogin({ allowIosGuestBrowse = false }: LoginOptions = {}): boolean {
  if (isLoggedIn() || (isIos() && allowIosGuestBrowse)) return true
  void openLogin()
  return false
}

/**
 * `isPhoneMissing` replaces the usual check. For example, the page of a ticket also knows from the server whether the
 * account has a phone number.
 */
export function requirePhone(isPhoneMissing: () => boolean = lacksPhone): boolean {
  if (!isPhoneMissing()) return true
  openPhonePrompt({ isMandatory: false })
  return false
}

export function requireLoginAndPhone(options: LoginOptions = {}): boolean {
  if (!requireLogin(options)) return false
  // A guest who may go on has no account to which a phone number could belong.
  const isGuest = !isLoggedIn()
  return isGuest || requirePhone()
}

/** For requests that are of no use to guests. The request fails, and its page then offers the login again. */
export function assertLoggedIn() {
  if (!requireLogin()) throw new RequestError('请先登录', 'loginExpired')
}

/**
 * The state of the dialog that asks the user to add a phone number. If it is mandatory, the user can only add one or
 * leave the page.
 */
export const phonePrompt = reactive({ isShown: false, isMandatory: false })

export const showMandatoryPhonePrompt = () => openPhonePrompt({ isMandatory: true })

function openPhonePrompt({ isMandatory }: { isMandatory: boolean }) {
  if (isLoggedIn()) Object.assign(phonePrompt, { isShown: true, isMandatory })
  else void openLogin() // the login also asks for the phone number
}
