import { ref, watch } from 'vue'
import { RequestError } from '@/apis/http'
import { useAction, useLeaveGuard, usePageTimeout } from '@/composables'
import { push, topPage, usePage } from '@/navigation'
import { showDialog, toast, MESSAGE_READING_MS } from '@/platform/feedback'
import { leaveLoginPages } from '@/services/login'
import { LOGIN_PAGE } from '@/navigation/appConfig'
import { setHasPhone, updateUser } from '@/store/session'
import { checkPhoneAvailability } from './phoneAvailability'
import { getPhonePurpose, type PhonePurpose } from './phonePurpose'
import { useCloseWhenPhoneBound } from './useCloseWhenPhoneBound'
import { usePhoneBinding } from './usePhoneBinding'
import { getFormError, openPasswordPage, usePhoneForm, type Phone, type PhoneEntry } from './usePhoneForm'
import { usePhoneLogin } from './usePhoneLogin'
import { useSmsCode } from './useSmsCode'

const MAINLAND_NUMBER = /^1\d{10}$/
const SUCCESS_MESSAGES = { login: '登录成功', bind: '手机号绑定成功', change: '修改成功' }

interface PhonePageOptions {
  /** Whether the app stores the calling code along with the number, after the server has accepted the number. */
  storesCountryCode: boolean
}

/** The state of `PhonePage`. The page's query says what the phone number is for. */
export function usePhonePage({ storesCountryCode }: PhonePageOptions) {
  const page = usePage()
  const purpose = getPhonePurpose(page.query)
  const form = usePhoneForm(MAINLAND_NUMBER)
  const { isDone, finish } = useFinish(purpose, storesCountryCode)

  // Numbers from another country may have to be shorter.
  watch(
    () => form.maxLength,
    (maxLength) => {
      form.telNumber = form.telNumber.slice(0, maxLength)
    },
  )
  if (purpose === 'bind') useCloseWhenPhoneBound()
  useLeaveGuard({
    getLossWarning() {
      const hasUnsavedPhone = purpose !== 'login' && !isDone.value && Boolean(form.telNumber)
      return hasUnsavedPhone && '填写的手机号不会保留'
    },
    leavePage: leaveLoginPages,
  })

  /** The user may open another page while the server checks the number. */
  const isStillOnTop = () => topPage.value === page

  /**
   * Asks the server whether the user can bind the phone number in the form, and resolves with this number. If the
   * number already belongs to an account, tells the user what to do, and resolves with `undefined`. A login needs no
   * check.
   */
  async function checkPhone(): Promise<Phone | undefined> {
    const { phone } = form
    if (purpose === 'login') return phone
    const availability = await checkPhoneAvailability(phone)
    if (availability.status === 'available') return phone
    if (availability.status === 'own') finish(phone, '您已绑定该手机号')
    else await handleTakenPhone(purpose, phone, availability.rejection)
    return undefined
  }

  const sms = useSmsCode(async () => {
    if (form.isPhoneValid) return checkPhone()
    toast(form.telNumber ? '请输入正确的手机号' : '请填写手机号码')
    return undefined
  })

  const setPassword = useAction(async () => {
    const phone = await checkPhone()
    if (phone && isStillOnTop()) void openPasswordPage(phone)
  })

  const sendEntry = purpose === 'login' ? usePhoneLogin(sms, finish) : usePhoneBinding(purpose, finish)
  /** With a password, no SMS is sent, so the number hasn't been checked yet. */
  const checkAndSendEntry = useAction(async (entry: PhoneEntry) => {
    const phone = await checkPhone()
    if (phone && isStillOnTop()) await sendEntry(entry)
  })

  function submitForm() {
    if (isDone.value) return undefined // The page is about to close.
    const error = getFormError(form)
    if (error) return toast(error)
    const entry = { phone: form.phone, codeOrPassword: form.codeNumber }
    return form.usesPassword ? checkAndSendEntry(entry) : sendEntry(entry)
  }

  return { purpose, form, sms, setPassword, submitForm }
}

/** Returns `finish`, which stores a phone number that the server has accepted, and closes the page after a while. */
function useFinish(purpose: PhonePurpose, storesCountryCode: boolean) {
  const runLater = usePageTimeout()
  const isDone = ref(false)

  function finish({ telephone, countryCode }: Phone, message = SUCCESS_MESSAGES[purpose]) {
    isDone.value = true
    toast(message)
    updateUser(storesCountryCode ? { telephone, countryCode } : { telephone })
    setHasPhone(true)
    runLater(MESSAGE_READING_MS, leaveLoginPages)
  }

  return { isDone, finish }
}

/**
 * Tells the user that the phone number belongs to another account. Users who bind their first number can log in with it
 * instead.
 */
async function handleTakenPhone(purpose: 'bind' | 'change', phone: Phone, rejection: RequestError) {
  // The caller's action shows the message of this error. It wouldn't show that of `rejection`, which is silent.
  if (purpose === 'change') throw new RequestError(rejection.msg, 'rejected', { code: rejection.code })

  // Users who bind their first number have logged in with WeChat. The other account is probably an older one of theirs.
  const { confirmed } = await showDialog({
    title: rejection.userMessage,
    text: '如果是您的，可以直接用它登录',
    confirmText: '用它登录',
    cancelText: '换个号码',
    showCancel: true,
  })
  if (confirmed) await push(LOGIN_PAGE, { tel: phone.telephone })
}
