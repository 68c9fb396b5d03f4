import { watch } from 'vue'
import { RequestError } from '@/apis/http'
import { useAction, useLeaveGuard, usePageTimeout } from '@/composables'
import { push, topPage, usePage } from '@/navigation'
import { showDialog, toast } from '@/platform/feedback'
import { leaveLoginPages } from '@/services/login'
import { LOGIN_PAGE } from '@/store/gate'
import { setBindTel, updateUser } from '@/store/session'
import { checkPhoneAvailability } from './phoneAvailability'
import { getPhonePurpose } from './phonePurpose'
import { useCloseWhenPhoneBound } from './useCloseWhenPhoneBound'
import { usePhoneBinding } from './usePhoneBinding'
import { getFormError, openPasswordPage, usePhoneForm, type Phone, type PhoneEntry } from './usePhoneForm'
import { usePhoneLogin } from './usePhoneLogin'
import { useSmsCode } from './useSmsCode'

const MAINLAND_NUMBER = /^1\d{10}$/
const LEAVE_DELAY_MS = 1500
const SUCCESS_MESSAGES = { login: '登录成功', bind: '手机号绑定成功', change: '修改成功' }

/**
 * The state of `PhonePage`. The page's query says what the phone number is for. After the server has accepted the number, the app
 * stores the number with the user's record, and with `storesCountryCode` also its calling code.
 */
export function usePhonePage(storesCountryCode: boolean) {
  const page = usePage()
  const purpose = getPhonePurpose(page.query)
  const runLater = usePageTimeout()
  const form = usePhoneForm(MAINLAND_NUMBER)
  let isDone = false

  watch(
    () => form.maxLength,
    (maxLength) => {
      form.telNumber = form.telNumber.slice(0, maxLength)
    },
  )
  if (purpose === 'bind') useCloseWhenPhoneBound()
  useLeaveGuard({
    getLossWarning: () => purpose !== 'login' && !isDone && form.telNumber && '填写的手机号不会保留',
    leavePage: leaveLoginPages,
  })

  function finish(phone: Phone, message = SUCCESS_MESSAGES[purpose]) {
    isDone = true
    toast(message)
    const { telephone, countryCode } = phone
    updateUser(storesCountryCode ? { telephone, countryCode } : { telephone })
    setBindTel(true)
    runLater(LEAVE_DELAY_MS, leaveLoginPages)
  }

  /**
   * Resolves with the phone number in the form if the user can go on with it. To bind a number, it must not belong to an account yet.
   * If it does, the user has been told what to do, and the promise resolves with `undefined`.
   */
  async function getUsablePhone(): Promise<Phone | undefined> {
    const { phone } = form
    if (purpose === 'login') return phone
    const availability = await checkPhoneAvailability(phone)
    if (availability.status === 'available') return phone
    if (availability.status === 'own') {
      finish(phone, '您已绑定该手机号')
      return undefined
    }
    const { rejection } = availability
    // This error is new, because the original one is silent. The user would not see its message.
    if (purpose === 'change') throw new RequestError(rejection.msg, 'rejected', { code: rejection.code })
    await offerLogin(rejection.userMessage)
    return undefined
  }

  /** The user has logged in with WeChat. The account with the phone number is probably an older one of the same person. */
  async function offerLogin(rejectionMessage: string) {
    const { confirmed } = await showDialog({
      title: rejectionMessage,
      text: '如果是您的，可以直接用它登录',
      confirmText: '用它登录',
      cancelText: '换个号码',
      showCancel: true,
    })
    if (confirmed) await push(LOGIN_PAGE, { tel: form.telNumber })
  }

  const sms = useSmsCode(() => {
    if (!form.telNumber) return toast('请填写手机号码')
    if (!form.isPhoneValid) return toast('请输入正确的手机号')
    return getUsablePhone()
  })

  const setPassword = useAction(async () => {
    const phone = await getUsablePhone()
    if (phone && topPage.value === page) void openPasswordPage(form)
  })

  const submit = purpose === 'login' ? usePhoneLogin(sms, finish) : usePhoneBinding(purpose, finish)
  /** For numbers with a password. Other numbers have been checked before the code was sent. */
  const checkAndSubmit = useAction(async (entry: PhoneEntry) => {
    const phone = await getUsablePhone()
    if (phone && topPage.value === page) await submit(entry)
  })

  function confirm() {
    if (isDone) return undefined
    const error = getFormError(form)
    if (error) return toast(error)
    const entry = { phone: form.phone, codeOrPassword: form.codeNumber }
    return form.usesPassword ? checkAndSubmit(entry) : submit(entry)
  }

  return { purpose, form, sms, setPassword, confirm }
}
