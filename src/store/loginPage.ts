/**
 * Opens the login page. Before an action, use the checks in `gate.ts`. After a failed request, use `openLoginOnError`.
 *
 * The login page could open in a loop: the user leaves it without logging in, the page below loads again, its request
 * is rejected again, and the login page opens again. To prevent this, the login page then stays closed until the user
 * touches the app again.
 */

import { watch } from 'vue'
import { RequestError } from '@/apis/http'
import { getCurrentPath, getOpenPages, push, replace, topPage } from '@/navigation'
import { LOGIN_PAGE } from '@/navigation/appConfig'
import { isLoggedIn, session } from './session'

/** A new account needs both WeChat and a phone number. These pages add whichever the user hasn't logged in with. */
export const BIND_WECHAT_PAGE = 'pages/appBindWechat/AppBindWechat'
export const BIND_PHONE_PAGE = 'pages/profile/wxLoginPerfectTel/WxLoginPerfectTel'
const BINDING_PAGES = [BIND_WECHAT_PAGE, BIND_PHONE_PAGE]
const LOGIN_PAGES = [LOGIN_PAGE, ...BINDING_PAGES]

/** Whether the user has left the login page without logging in, and hasn't touched the app since. */
let isWaitingForTouch = false

/** When the user touched the app again, in ms. Actions that started earlier don't open the login page. */
let touchedAt = 0

/**
 * The token that a service has rejected although the rest of the app still accepts the login. While the session has
 * this token, a user who leaves the login page hasn't logged in.
 */
let rejectedToken = ''

/** Whether a page of the login is open, possibly under another page such as the privacy policy. */
export const isLoginPageOpen = () => getOpenPages().some(({ path }) => LOGIN_PAGES.includes(path))

watch(
  isLoginPageOpen,
  (isOpen) => {
    const hasValidLogin = isLoggedIn() && session.token !== rejectedToken
    if (!isOpen && !hasValidLogin) isWaitingForTouch = true
  },
  { flush: 'sync' }, // immediately, before the page below loads again
)

/** Runs at every touch. Links and push messages call this too, since the user taps them outside the app. */
export function resumeLoginPrompts() {
  if (!isWaitingForTouch) return
  isWaitingForTouch = false
  touchedAt = Date.now()
}
// In the capture phase, these listeners run before those of the page, which may need the login page. Keyboards and
// screen readers only cause a click.
for (const event of ['pointerdown', 'click']) addEventListener(event, resumeLoginPrompts, { capture: true })

/**
 * Opens the login page on top of the current page. After the login it closes, and everything on the page below is still
 * there. `startedAt`: when the user or the page started the action that needs a login, in ms.
 */
export async function openLogin(startedAt = Date.now()): Promise<void> {
  // The login has ended while the user was adding WeChat or a phone number to a new account, so they start again.
  if (BINDING_PAGES.includes(getCurrentPath())) {
    await replace(LOGIN_PAGE)
    return
  }
  const isIgnored = isWaitingForTouch || startedAt < touchedAt
  if (!isIgnored && !isLoginPageOpen()) await push(LOGIN_PAGE)
}

/** Whether the user has to log in before the failed request can succeed. */
export function requiresNewLogin({ reason }: RequestError): boolean {
  // Some services answer "loginMissing" although the rest of the app still accepts the login.
  if (reason === 'loginMissing') return true
  // After "loginExpired", the user may have logged in again already.
  return reason === 'loginExpired' && !isLoggedIn()
}

/** When the page on top changed, in ms. Actions that started earlier belong to a page that the user has left. */
let pageChangedAt = 0
watch(
  topPage,
  () => {
    pageChangedAt = Date.now()
  },
  { flush: 'sync' },
)

/**
 * Opens the login page if an action has failed because the user has to log in, and the user is still on the same page.
 * `startedAt`: when the user started the action, in ms.
 *
 * `appWideCodes.ts` also opens the login page when a login has ended, but not on the iOS pages that work for guests.
 * There, the user wouldn't learn why nothing happened.
 */
export function openLoginOnError(error: unknown, startedAt: number) {
  if (!(error instanceof RequestError) || !requiresNewLogin(error)) return
  rejectedToken = session.token
  if (startedAt >= pageChangedAt) void openLogin(startedAt)
}
