import { ref, watch } from 'vue'
import { RequestError } from '@/apis/http'
import { useAction, useLeaveGuard, usePageTimeout } from '@/composables'
import { push, topPage, usePage } from '@/navigation'
import { showDialog, toast } from '@/platform/feedback'
import { leaveLoginPages } from '@/services/login'
import { LOGIN_PAGE } from '@/store/loginPage'
import { setBindTel, updateUser } from '@/store/session'
import { checkPhoneAvailability } from './phoneAvailability'
import { getPhonePurpose, type PhonePurpose } from './phonePurpose'
import { useCloseWhenPhoneBound } from './useCloseWhenPhoneBound'
import { usePhoneBinding } from './usePhoneBinding'
import { getFormError, openPasswordPage, usePhoneForm, type Phone, type PhoneEntry } from './usePhoneForm'
import { usePhoneLogin } from './usePhoneLogin'
import { useSmsCode } from './useSmsCode'

const MAINLAND_NUMBER = /^1\d{10}$/
const LEAVE_DELAY_MS = 1500
const SUCCESS_MESSAGES = { login: '登录成功', bind: '手机号绑定成功', change: '修改成功' }

/**
 * The state of `PhonePage`. The page's query says what the phone number is for. After the server has accepted the
 * number, the app stores the number with the user's record, and with `storesCountryCode` also its calling code.
 */
export function usePhonePage(storesCountryCode: boolean) {
  const page = usePage()
  const purpose = getPhonePurpose(page.query)
  const form = usePhoneForm(MAINLAND_NUMBER)
  const { isDone, finish } = useFinish(purpose, storesCountryCode)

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

  /**
   * Resolves with the phone number in the form if the user can go on with it. A number that the user wants to bind must
   * not belong to an account yet. If it does, the user learns what to do, and the promise resolves with `undefined`.
   */
  async function getUsablePhone(): Promise<Phone | undefined> {
    const { phone } = form
    if (purpose === 'login') return phone
    const availability = await checkPhoneAvailability(phone)
    if (availability.status === 'available') return phone
    if (availability.status === 'own') finish(phone, '您已绑定该手机号')
    else await explainRejection(purpose, phone, availability.rejection)
    return undefined
  }

  const sms = useSmsCode(() => {
    if (!form.telNumber) return toast('请填写手机号码')
    if (!form.isPhoneValid) return toast('请输入正确的手机号')
    return getUsablePhone()
  })

  const setPassword = useAction(async () => {
    const phone = await getUsablePhone()
    // The user may have opened another page while the number was checked.
    if (phone && topPage.value === page) void openPasswordPage(form)
  })

  const submit = purpose === 'login' ? usePhoneLogin(sms, finish) : usePhoneBinding(purpose, finish)
  /** For phone numbers with a password. All other numbers were already checked before the SMS was sent. */
  const checkAndSubmit = useAction(async (entry: PhoneEntry) => {
    const phone = await getUsablePhone()
    if (phone && topPage.value === page) await submit(entry)
  })

  function confirm() {
    if (isDone.value) return undefined
    const error = getFormError(form)
    if (error) return toast(error)
    const entry = { phone: form.phone, codeOrPassword: form.codeNumber }
    return form.usesPassword ? checkAndSubmit(entry) : submit(entry)
  }

  return { purpose, form, sms, setPassword, confirm }
}

/** `finish` runs after the server has accepted the phone number. It stores the number and leaves the page. */
function useFinish(purpose: PhonePurpose, storesCountryCode: boolean) {
  const runLater = usePageTimeout()
  const isDone = ref(false)

  function finish({ telephone, countryCode }: Phone, message = SUCCESS_MESSAGES[purpose]) {
    isDone.value = true
    toast(message)
    updateUser(storesCountryCode ? { telephone, countryCode } : { telephone })
    setBindTel(true)
    runLater(LEAVE_DELAY_MS, leaveLoginPages)
  }

  return { isDone, finish }
}

/** The phone number belongs to another account. */
async function explainRejection(purpose: 'bind' | 'change', phone: Phone, rejection: RequestError) {
  // This error is a new one, because the user wouldn't see the message of the original, silent error.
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
