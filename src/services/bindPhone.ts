import { settings as fetchSettings } from '@/apis/account'
import { getUnshownMessage, undefinedIfRejected, type RequestOptions } from '@/apis/http'
import { push, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { defineStoredValue } from '@/platform/storedValue'
import { requirePhone } from '@/store/gate'
import { openLogin } from '@/store/loginPage'
import { isLoggedIn, session, setBindTel } from '@/store/session'

/**
 * With this query, the login page binds a first phone number to the account. With the code 0, it changes the number.
 */
const BIND_PHONE_QUERY = { state: 'bind', code: 1 }

/**
 * Opens the page that binds a phone number to the account. Guests have no account yet, so for them the usual login page
 * opens.
 */
export const touristLogin = (extraParams?: Params) =>
  isLoggedIn() ? push('pages/profile/login/Login', { ...BIND_PHONE_QUERY, ...extraParams }) : openLogin()

/**
 * Does the same as `requirePhone`, but first asks the server whether a phone number is bound. Rejects if that fails.
 */
export async function refreshAndRequirePhone(): Promise<boolean> {
  await refreshPhoneBinding()
  return requirePhone()
}

/**
 * Asks the server whether a phone number is bound, and stores the answer. Rejects if there is no answer, for example
 * because the response was lost or the login has expired.
 */
async function refreshPhoneBinding(options?: RequestOptions): Promise<boolean> {
  // The server may also reject the request if no phone number is bound.
  const accountSettings = await undefinedIfRejected(fetchSettings(undefined, options))
  const isBound = Boolean(accountSettings?.telephone)
  setBindTel(isBound)
  return isBound
}

/**
 * 1 from the moment when `goBindPhone` opens the page until its next call, otherwise 0. Only earlier versions of the
 * app read it.
 */
const phoneBindingFlag = defineStoredValue<0 | 1>('isToPhoned')

/**
 * The user wants to bind a phone number. Opens the page for that, unless the server says that the account has a number
 * already.
 */
export async function goBindPhone(): Promise<void> {
  phoneBindingFlag.set(0)
  if (session.isBindTel === 1) return
  if (!isLoggedIn()) return openLogin()
  try {
    const isBound = await refreshPhoneBinding({ ignoreToast: true })
    if (isBound) {
      toast('已绑定手机号，请重试')
      return
    }
  } catch (error) {
    toast(getUnshownMessage(error))
    return
  }
  phoneBindingFlag.set(1)
  void touristLogin()
}
