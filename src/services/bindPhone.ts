import { settings } from '@/apis/account'
import { isRefusal, RequestError, untold } from '@/apis/http'
import { push, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { openLogin, passPhone } from '@/store/gate'
import { isLoggedIn, session, setBindTel } from '@/store/session'

/** The login page in the form that binds a phone number. A guest logs in instead, with the same number. */
export const touristLogin = (more?: Params) =>
  isLoggedIn() ? push('pages/profile/login/Login', { state: 'bind', code: 1, ...more }) : openLogin()

/**
 * The phone gate by the server's word: a refusal, or an answer without a number, means that none is bound. Any other failure
 * says nothing, and is thrown.
 */
export async function confirmPhone(): Promise<boolean> {
  try {
    const found = await settings()
    setBindTel(Boolean(found?.telephone))
  } catch (error) {
    if (!isRefusal(error)) throw error
    setBindTel(false)
  }
  return passPhone()
}

/** What "去绑定" does: perhaps the phone was bound meanwhile, else the binding page opens. */
export async function goBindPhone(): Promise<void> {
  storage.set('isToPhoned', 0)
  if (session.isBindTel === 1) return
  if (!isLoggedIn()) return openLogin()
  try {
    const found = await settings(undefined, { ignoreToast: true })
    if (found?.telephone) {
      setBindTel(true)
      toast('已绑定手机号，请重试')
      return
    }
  } catch (error) {
    // Neither a missing answer nor one that the app as a whole follows says anything about the phone.
    if (error instanceof RequestError && (error.handled || error.code === undefined)) {
      toast(untold(error))
      return
    }
  }
  setBindTel(false)
  storage.set('isToPhoned', 1)
  void touristLogin()
}
