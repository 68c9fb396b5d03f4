/** Lets users bind a phone number to their account, and finds out whether they have one. */

import { settings as fetchSettings } from '@/apis/account'
import { getUnshownMessage, undefinedIfRejected, type RequestOptions } from '@/apis/http'
import { push, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { defineStoredValue } from '@/platform/storedValue'
import { requirePhone } from '@/store/gate'
import { openLogin } from '@/store/loginPage'
import { isLoggedIn, session, setHasPhone } from '@/store/session'

/**
 * With this query, the login page binds a first phone number to the account. With the code 0, it changes the number.
 */
const BIND_PHONE_QUERY = { state: 'bind', code: 1 }

/**
 * 1 after `goBindPhone` has opened the page that binds a phone number, otherwise 0. Only earlier versions of the app
 * read it.
 */
const phoneBindingFlag = defineStoredValue<0 | 1>('isToPhoned')

/** Opens the page that binds a phone number to the account. Guests have no account yet, so they get the login page. */
function openPhoneBindingPage(extraParams?: Params) {
  if (!isLoggedIn()) return openLogin()
  return push('pages/profile/login/Login', { ...BIND_PHONE_QUERY, ...extraParams })
}
export { openPhoneBindingPage as touristLogin }

/**
 * For buttons with which the user binds a phone number. First asks the server whether the account has a number by now,
 * and only opens the page for it if there is none.
 */
export async function goBindPhone(): Promise<void> {
  phoneBindingFlag.set(0)
  const isKnownToBeBound = session.isBindTel === 1
  if (isKnownToBeBound) return
  if (!isLoggedIn()) return openLogin()

  let isBound: boolean
  try {
    isBound = await refreshPhoneBinding({ ignoreToast: true })
  } catch (error) {
    toast(getUnshownMessage(error))
    return
  }
  if (isBound) {
    toast('已绑定手机号，请重试')
    return
  }
  phoneBindingFlag.set(1)
  void openPhoneBindingPage()
}

/**
 * Does the same as `requirePhone`, but first asks the server whether a phone number is bound. Throws if the server
 * doesn't answer that.
 */
export async function refreshAndRequirePhone(): Promise<boolean> {
  await refreshPhoneBinding()
  return requirePhone()
}

/**
 * Asks the server whether a phone number is bound, and stores the answer. Throws if there is no answer, for example
 * because the response was lost or the login has expired.
 */
async function refreshPhoneBinding(options?: RequestOptions): Promise<boolean> {
  // For an account without a phone number, the server may respond with an error code. That counts as "not bound".
  const accountSettings = await undefinedIfRejected(fetchSettings(undefined, options))
  const isBound = Boolean(accountSettings?.telephone)
  setHasPhone(isBound)
  return isBound
}
