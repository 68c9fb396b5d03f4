import { reactive, watch } from 'vue'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { currentRoute, pages, push, replace } from '@/navigation'
import { isIos } from '@/platform/system'
import { isLoggedIn, lacksPhone, session } from './session'

/** The one way past login and bound phone. Both answer at once; the action stops when the answer is false. */

export const LOGIN_PAGE = 'pages/appLogin/AppLogin'

/** A new account is asked for its other half, WeChat or a phone number, before the login steps aside. */
export const BIND_WECHAT_PAGE = 'pages/appBindWechat/AppBindWechat'
export const BIND_PHONE_PAGE = 'pages/profile/wxLoginPerfectTel/WxLoginPerfectTel'
const BINDING_PAGES = [BIND_WECHAT_PAGE, BIND_PHONE_PAGE]
const LOGIN_STEPS = [LOGIN_PAGE, ...BINDING_PAGES]
/** Also while a legal text or the list of countries lies above. */
export const isLoggingIn = () => pages().some(({ path }) => LOGIN_STEPS.includes(path))

/**
 * Whoever leaves the login without one is left in peace until their next touch: the page below loads again by itself, and
 * is refused again. What went out before that touch asks for no login, however late its answer.
 */
let peaceUntil = 0
/** A login that a service has refused without ending it. */
let refusedToken = ''
watch(
  isLoggingIn,
  (now) => {
    if (!now && (!isLoggedIn() || session.token === refusedToken)) peaceUntil = Infinity
  },
  { flush: 'sync' },
)
/** Links and messages that bring the app to the front are tapped outside it. */
export function noteTouch() {
  peaceUntil = Math.min(peaceUntil, Date.now())
}
for (const touch of ['pointerdown', 'click']) addEventListener(touch, noteTouch, true)

/**
 * The login page lies on top of the page that asked, and steps aside after the login: what was open and typed is still
 * there. It is opened once, however many ask for it. `since` is when they began to.
 */
export async function openLogin(since = Date.now()): Promise<void> {
  // A login that ends at its last step begins anew.
  if (BINDING_PAGES.includes(currentRoute())) await replace(LOGIN_PAGE)
  else if (since >= peaceUntil && !isLoggingIn()) await push(LOGIN_PAGE)
}

/** Some services refuse a login without ending it: its member needs a new one, too. */
export const onlyLoginHelps = (failure: RequestError) => failure.asksForLogin && !(failure.handled && isLoggedIn())

/**
 * For what a member tapped at `since`. Where a login has ended, iOS lets them browse on as a guest on its tabs without a
 * word, but here somebody waits for one.
 */
export function openLoginAfter(error: unknown, since: number) {
  if (!(error instanceof RequestError) || !onlyLoginHelps(error)) return
  refusedToken = session.token
  void openLogin(since)
}

/** `allowIosGuestBrowse`: an iOS guest may go on without an account. */
export function passLogin(options: { allowIosGuestBrowse?: boolean } = {}): boolean {
  if (isLoggedIn() || (isIos() && options.allowIosGuestBrowse === true)) return true
  void openLogin()
  return false
}

/** For a load that is of no use to a guest: it fails, and its page offers the login again. */
export function needLogin() {
  if (!passLogin()) throw new RequestError('请先登录', { code: RESPONSE_CODE.UNAUTHORIZED, handled: true })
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
