/** Lets users bind a phone number to their account, and finds out whether they have one. */

import { fetchSettings } from '@/apis/account'
import { getMessageToShow, undefinedIfRejected, type RequestOptions } from '@/apis/http'
import { push, topPage, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { defineStoredValue } from '@/platform/storedValue'
import { requirePhone } from '@/store/gate'
import { isLoginPageOpen, openLogin } from '@/store/loginPage'
import { isLoggedIn, setHasPhone } from '@/store/session'

/** Tells the login page to bind a first phone number to the account. (`code: 0` would change an existing one.) */
const BIND_PHONE_QUERY = { state: 'bind', code: 1 }

/**
 * 1 after `startPhoneBinding` has opened the page for binding a phone number, otherwise 0. Older versions of the app
 * read it. This version only keeps it up to date, in case a user goes back to one.
 */
const isBindingFlag = defineStoredValue<0 | 1>('isToPhoned')

/** Opens the page that binds a phone number to the account. Guests have no account yet, so they get the login page. */
function openPhoneBindingPage(extraParams?: Params) {
  if (!isLoggedIn()) return openLogin()
  return push('pages/profile/login/Login', { ...BIND_PHONE_QUERY, ...extraParams })
}
export { openPhoneBindingPage as touristLogin } // the platform's name for this function

/**
 * Opens the page for binding a phone number, when the user taps a button for that. Guests get the login page. The app
 * asks the server first, and only opens the page if there really is no number. What the app has stored about the number
 * doesn't count: it is outdated if the server has just rejected a request because the number is missing.
 */
export async function startPhoneBinding(): Promise<void> {
  isBindingFlag.set(0)
  if (!isLoggedIn()) return openLogin()
  // A page below the login pages has loaded again after the login. The login asks for a missing number itself.
  if (isLoginPageOpen()) return

  const page = topPage.value
  let isBound: boolean
  try {
    isBound = await refreshPhoneBinding({ ignoreToast: true })
  } catch (error) {
    toast(getMessageToShow(error))
    return
  }
  if (isBound) {
    toast('已绑定手机号，请重试') // The button was for something that needs a number, which is now possible.
    return
  }
  // While the server was slow, the user may have tapped again or opened another page.
  if (topPage.value !== page) return
  isBindingFlag.set(1)
  void openPhoneBindingPage()
}

/**
 * Returns whether the user has a phone number, and asks them to bind one if not. Unlike `requirePhone`, this asks the
 * server first. Returns false if the user has left the page meanwhile. Throws if the server doesn't answer.
 */
export async function refreshAndRequirePhone(): Promise<boolean> {
  const page = topPage.value
  await refreshPhoneBinding()
  const hasUserLeft = topPage.value !== page // while the server was slow
  return !hasUserLeft && requirePhone()
}

/**
 * Asks the server whether a phone number is bound, and stores the answer. Throws if there is no answer, for example
 * because the response was lost or the login has expired.
 */
async function refreshPhoneBinding(options?: RequestOptions): Promise<boolean> {
  // For an account without a phone number, the server may reject the request. There is no certain code for that, so any
  // rejection counts as "not bound".
  const accountSettings = await undefinedIfRejected(fetchSettings(undefined, options))
  const isBound = Boolean(accountSettings?.telephone)
  setHasPhone(isBound)
  return isBound
}

// The platform's name for this function.
export { startPhoneBinding as goBindPhone }
