import { settings } from '@/apis/account'
import { getUnshownMessage, isHandledByApp, isRejection, RequestError } from '@/apis/http'
import { push, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { defineStoredValue } from '@/platform/storedValue'
import { openLogin, requirePhone } from '@/store/gate'
import { isLoggedIn, session, setBindTel } from '@/store/session'

/**
 * Opens the page that binds a phone number to the account. Guests have no account yet, and get the login page instead.
 */
export const touristLogin = (more?: Params) =>
  isLoggedIn() ? push('pages/profile/login/Login', { state: 'bind', code: 1, ...more }) : openLogin()

/**
 * Does the same as `requirePhone`, but first asks the server whether a phone number is bound. None
 * is bound if the server rejects the request or its response has no number. Any other error says
 * nothing about the phone, and is thrown.
 */
export async function refreshAndRequirePhone(): Promise<boolean> {
  try {
    const accountSettings = await settings()
    setBindTel(Boolean(accountSettings?.telephone))
  } catch (error) {
    if (!isRejection(error)) throw error
    setBindTel(false)
  }
  return requirePhone()
}

/**
 * 1 while the user is being sent to the page that binds a phone number, otherwise 0.
 * This version of the app only writes it.
 */
const phoneBindingFlag = defineStoredValue<0 | 1>('isToPhoned')

/** The user tapped "去绑定". Opens the binding page, unless the server says that a phone number is bound already. */
export async function goBindPhone(): Promise<void> {
  phoneBindingFlag.set(0)
  if (session.isBindTel === 1) return
  if (!isLoggedIn()) return openLogin()
  try {
    const accountSettings = await settings(undefined, { ignoreToast: true })
    if (accountSettings?.telephone) {
      setBindTel(true)
      toast('已绑定手机号，请重试')
      return
    }
  } catch (error) {
    // A rejection with a code means that no phone number is bound. All other errors, such as a lost response or an
    // expired login, say nothing about the phone.
    if (error instanceof RequestError && (isHandledByApp(error) || error.code === undefined)) {
      toast(getUnshownMessage(error))
      return
    }
  }
  setBindTel(false)
  phoneBindingFlag.set(1)
  void touristLogin()
}
