import { ref, watch } from 'vue'
import { RequestError } from '@/apis/http'
import { useAction, useHasUserLeft, useLeaveGuard, usePageTimeout } from '@/composables'
import { push, usePage } from '@/navigation'
import { showDialog, toast, MESSAGE_READING_MS } from '@/platform/feedback'
import { leaveLoginPages } from '@/services/login'
import { LOGIN_PAGE } from '@/navigation/appConfig'
import { setHasPhone, updateUser } from '@/store/session'
import { checkPhoneAvailability } from './phoneAvailability'
import { getPhonePurpose, type PhonePurpose } from './phonePurpose'
import { useCloseWhenPhoneBound } from './useCloseWhenPhoneBound'
import { usePhoneBinding } from './usePhoneBinding'
import { getFormError, openPasswordPage, usePhoneForm, type Phone, type PhoneCredentials } from './usePhoneForm'
import { usePhoneLogin } from './usePhoneLogin'
import { useSmsCode } from './useSmsCode'

const MAINLAND_NUMBER = /^1\d{10}$/
const SUCCESS_MESSAGES = { login: '登录成功', bind: '手机号绑定成功', change: '修改成功' }

interface PhonePageOptions {
  /**
   * Whether the app stores the calling code along with the accepted number. The page after a login with WeChat doesn't,
   * so the stored one only changes when the "mine" tab loads the user's record.
   */
  storesCountryCode: boolean
}

/** The state of `PhonePage`. The page's query says what the phone number is for. */
export function usePhonePage({ storesCountryCode }: PhonePageOptions) {
  const hasUserLeft = useHasUserLeft()
  const purpose = getPhonePurpose(usePage().query)
  const form = usePhoneForm(MAINLAND_NUMBER)
  const { isPhoneStored, storePhoneAndLeave } = usePhoneStorage(purpose, storesCountryCode)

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
      const hasUnsavedPhone = purpose !== 'login' && !isPhoneStored.value && form.telNumber !== ''
      return hasUnsavedPhone ? '填写的手机号不会保留' : undefined
    },
    leavePage: leaveLoginPages,
  })

  /**
   * Resolves with the phone number in the form if the user can log in with it or bind it. If it can't be bound, because
   * it already belongs to an account, the user learns what to do, unless they have left the page. This then resolves with
   * `undefined` or rejects.
   */
  async function getUsablePhoneOrExplain(): Promise<Phone | undefined> {
    const { phone } = form
    if (purpose === 'login') return phone
    const availability = await checkPhoneAvailability(phone)
    if (availability.status === 'available') return phone
    if (availability.status === 'own') storePhoneAndLeave(phone, '您已绑定该手机号')
    else if (!hasUserLeft()) await explainTakenPhone(purpose, phone, availability.rejection)
    return undefined
  }

  const sms = useSmsCode(async () => {
    if (form.isPhoneValid) return getUsablePhoneOrExplain()
    toast(form.telNumber ? '请输入正确的手机号' : '请填写手机号码')
    return undefined
  })

  const setPassword = useAction(async () => {
    const phone = await getUsablePhoneOrExplain()
    if (phone && !hasUserLeft()) void openPasswordPage(phone)
  })

  const submitCredentials =
    purpose === 'login' ? usePhoneLogin(sms, storePhoneAndLeave) : usePhoneBinding(purpose, storePhoneAndLeave)
  /**
   * Checks the phone number, and submits it with the password. With a code, the number needs no second check, because
   * it was checked before the SMS was sent.
   */
  const checkPhoneAndSubmit = useAction(async (credentials: PhoneCredentials) => {
    const phone = await getUsablePhoneOrExplain()
    if (phone && !hasUserLeft()) await submitCredentials(credentials)
  })

  function submitForm() {
    if (isPhoneStored.value) return undefined // The page is about to close.
    const error = getFormError(form)
    if (error) {
      toast(error)
      return undefined
    }
    const credentials = { phone: form.phone, codeOrPassword: form.codeNumber }
    return form.usesPassword ? checkPhoneAndSubmit(credentials) : submitCredentials(credentials)
  }

  return { purpose, form, sms, setPassword, submitForm }
}

/**
 * Returns `storePhoneAndLeave`, which stores a phone number that the server has accepted, shows a message, and closes
 * the page once the user has read it.
 */
function usePhoneStorage(purpose: PhonePurpose, storesCountryCode: boolean) {
  const runLater = usePageTimeout()
  const isPhoneStored = ref(false)

  function storePhoneAndLeave({ telephone, countryCode }: Phone, message = SUCCESS_MESSAGES[purpose]) {
    isPhoneStored.value = true
    toast(message)
    updateUser(storesCountryCode ? { telephone, countryCode } : { telephone })
    setHasPhone(true)
    runLater(MESSAGE_READING_MS, leaveLoginPages)
  }

  return { isPhoneStored, storePhoneAndLeave }
}

/**
 * Tells the user that the phone number belongs to another account. Users who bind their first number can log in with it
 * instead.
 */
async function explainTakenPhone(purpose: 'bind' | 'change', phone: Phone, rejection: RequestError) {
  // `rejection` comes from a silent request, so its message wouldn't be shown. That of a new error is.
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
