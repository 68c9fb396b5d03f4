import { reactive } from 'vue'
import { pages, push } from '@/navigation'
import { isIos } from '@/platform/system'
import { endSession, isLoggedIn, lacksPhone } from './session'

/** The one way past login and bound phone. Both answer at once; the action stops when the answer is false. */

export const LOGIN_PAGE = 'pages/appLogin/AppLogin'

/** A new account is asked for its other half, WeChat or a phone number, before the login steps aside. */
export const BIND_WECHAT_PAGE = 'pages/appBindWechat/AppBindWechat'
export const BIND_PHONE_PAGE = 'pages/profile/wxLoginPerfectTel/WxLoginPerfectTel'
const LOGIN_STEPS = [LOGIN_PAGE, BIND_WECHAT_PAGE, BIND_PHONE_PAGE]
/** Also while a legal text or the list of countries lies above. */
export const isLoggingIn = () => pages().some(({ path }) => LOGIN_STEPS.includes(path))

let opening = false
/**
 * The login page lies on top of the page that asked, and steps aside after the login: what was open and typed is still
 * there. It is opened once, however many ask for it at the same moment.
 */
export async function openLogin(): Promise<void> {
  if (opening || isLoggingIn()) return
  opening = true
  await push(LOGIN_PAGE)
  setTimeout(() => {
    opening = false
  }, 500)
}

/** The server no longer takes the login that there was. */
export function renewLogin(): Promise<void> {
  endSession('refused')
  return openLogin()
}

/** `allowIosGuestBrowse`: an iOS guest may go on without an account. */
export function passLogin(options: { allowIosGuestBrowse?: boolean } = {}): boolean {
  if (isLoggedIn() || (isIos() && options.allowIosGuestBrowse === true)) return true
  void openLogin()
  return false
}

/** The shell draws the prompt for a phone number. A fixed one offers only the binding, or leaving the page. */
export const phonePrompt = reactive({ shown: false, fixed: false })
export const insistOnPhone = () => askForPhone(true)

/** A guest has no account to bind a phone to, and logs in with one. */
function askForPhone(fixed: boolean) {
  if (isLoggedIn()) Object.assign(phonePrompt, { shown: true, fixed })
  else void openLogin()
}

/** `lacking` is the caller's rule for a missing phone, where it differs from most. */
export function passPhone(lacking: () => boolean = lacksPhone): boolean {
  if (!lacking()) return true
  askForPhone(false)
  return false
}

/** Login first, then the phone. A guest who may go on has no account to bind one to. */
export const passGate = (options: { allowIosGuestBrowse?: boolean } = {}) =>
  passLogin(options) && (!isLoggedIn() || passPhone())
