import { reactive, watch } from 'vue'
import { RequestError } from '@/apis/http'
import { getCurrentRoute, getOpenPages, push, replace } from '@/navigation'
import { isIos } from '@/platform/system'
import { isLoggedIn, lacksPhone, session } from './session'

/**
 * Checks for actions that need a login or a phone number. `requireLogin`, `requirePhone` and
 * `requireLoginAndPhone` return at once whether the action may go on. If not, they have opened the login
 * page or a prompt, and the caller stops:
 *
 *     if (!requireLoginAndPhone()) return
 */

export const LOGIN_PAGE = 'pages/appLogin/AppLogin'
/** A new account needs both WeChat and a phone number. These pages add whichever the user hasn't logged in with. */
export const BIND_WECHAT_PAGE = 'pages/appBindWechat/AppBindWechat'
export const BIND_PHONE_PAGE = 'pages/profile/wxLoginPerfectTel/WxLoginPerfectTel'
const BINDING_PAGES = [BIND_WECHAT_PAGE, BIND_PHONE_PAGE]
const LOGIN_STEPS = [LOGIN_PAGE, ...BINDING_PAGES]

interface LoginOptions {
  /** On iOS the action is open to guests as well. */
  allowIosGuestBrowse?: boolean
}

export function requireLogin({ allowIosGuestBrowse = false }: LoginOptions = {}): boolean {
  if (isLoggedIn() || (isIos() && allowIosGuestBrowse)) return true
  void openLogin()
  return false
}

/** `isPhoneMissing`: for callers with a stricter rule for a missing phone number. */
export function requirePhone(isPhoneMissing: () => boolean = lacksPhone): boolean {
  if (!isPhoneMissing()) return true
  openPhonePrompt({ isMandatory: false })
  return false
}

/** A guest who may go on needs no phone number, since there is no account to which it could belong. */
export function requireLoginAndPhone(options: LoginOptions = {}): boolean {
  return requireLogin(options) && (!isLoggedIn() || requirePhone())
}

/** For requests that are of no use to guests. The request fails, and its page then offers the login again. */
export function assertLoggedIn() {
  if (!requireLogin()) throw new RequestError('请先登录', 'loginExpired')
}

/** Asks the user to bind a phone number. `isMandatory`: the user can only bind one or leave the page. */
export const phonePrompt = reactive({ isShown: false, isMandatory: false })

export const showMandatoryPhonePrompt = () => openPhonePrompt({ isMandatory: true })

/** A guest gets the login page instead, which asks for the phone number, too. */
function openPhonePrompt({ isMandatory }: { isMandatory: boolean }) {
  if (isLoggedIn()) Object.assign(phonePrompt, { isShown: true, isMandatory })
  else void openLogin()
}

/** Whether a page of the login is open, possibly under another page such as the privacy policy. */
export const isLoggingIn = () => getOpenPages().some(({ path }) => LOGIN_STEPS.includes(path))

/**
 * Opens the login page on top of the current page. After the login it closes, and everything on the page below is still
 * there. `requestedAt`: when the user or the page did what now needs a login, in ms.
 */
export async function openLogin(requestedAt = Date.now()): Promise<void> {
  // The new account couldn't be completed because its login has ended, so the user logs in again.
  if (BINDING_PAGES.includes(getCurrentRoute())) await replace(LOGIN_PAGE)
  else if (requestedAt >= promptsAllowedFrom && !isLoggingIn()) await push(LOGIN_PAGE)
}

/**
 * The login page isn't opened for anything that was requested before this time, in ms.
 *
 * When the user leaves the login page without logging in, the page below loads again by itself, is rejected again, and
 * would open the login page once more. So nothing opens it until the user's next touch (`Infinity`), and nothing that
 * was requested before that touch opens it later.
 */
let promptsAllowedFrom = 0
/** The login that a service has rejected although the app still counts as logged in. */
let rejectedToken = ''

watch(
  isLoggingIn,
  (isOpen) => {
    const hasValidLogin = isLoggedIn() && session.token !== rejectedToken
    if (!isOpen && !hasValidLogin) promptsAllowedFrom = Infinity
  },
  { flush: 'sync' }, // at once, before the page below loads again
)

/** Runs at every touch. Links and push messages call this too, since the user taps them outside the app. */
export function resumeLoginPrompts() {
  promptsAllowedFrom = Math.min(promptsAllowedFrom, Date.now())
}
for (const event of ['pointerdown', 'click']) addEventListener(event, resumeLoginPrompts, true)

/** Whether the user has to log in again. Some services reject a login that the rest of the app still accepts. */
export function requiresNewLogin({ reason }: RequestError): boolean {
  // After an expired login, the user may have logged in again already.
  return reason === 'loginMissing' || (reason === 'loginExpired' && !isLoggedIn())
}

/**
 * For a failed action that the user started at `requestedAt`. Without this an iOS user whose login has ended would stay
 * on the page as a guest, without learning why nothing happened.
 */
export function openLoginOnError(error: unknown, requestedAt: number) {
  if (!(error instanceof RequestError) || !requiresNewLogin(error)) return
  rejectedToken = session.token
  void openLogin(requestedAt)
}
