import { watch } from 'vue'
import { setUserTelephoneNumber } from '@/apis/account'
import { isRejection, RequestError, requireData, RESPONSE_CODE } from '@/apis/http'
import { newBindTel, telLogin } from '@/apis/login'
import type { UserInfo } from '@/apis/records/account'
import { checkUserPhoneNotExists } from '@/apis/study'
import { useAction, useSubmission, usePageTimeout, useLeaveGuard } from '@/composables'
import { closePagesBelow, push, topPage, usePage, type Query } from '@/navigation'
import { showDialog, toast } from '@/platform/feedback'
import { completeLogin } from '@/services/login'
import { LOGIN_PAGE } from '@/store/gate'
import { lacksPhone, setBindTel, updateUser, getUserId } from '@/store/session'
import { loadBoundPhone } from './loadBoundPhone'
import { openPasswordPage, usePhoneForm, type PhoneForm } from './usePhoneForm'
import { useSmsCode } from './useSmsCode'

type Phone = PhoneForm['phone']
type PhoneMode = 'login' | 'bind' | 'change'

export interface PhoneEntryOptions {
  /** Returns what the app stores about the user after the server has accepted their phone number. */
  toUserInfo(phone: Phone): UserInfo
  leavePage(): unknown
}

interface PhoneEntry {
  phone: Phone
  codeOrPassword: string
}

const LEAVE_DELAY_MS = 1500
const SUCCESS_MESSAGES = { login: '登录成功', bind: '手机号绑定成功', change: '修改成功' }

/** What the user enters their phone number for: to log in, to bind it to the account, or to change the bound one. */
export function getPhoneMode({ state, code }: Query): PhoneMode {
  if (state !== 'bind') return 'login'
  return code === '0' ? 'change' : 'bind'
}

/** The state of `PhonePage`. The page's query tells what the phone number is for. */
export function usePhoneEntry({ toUserInfo, leavePage }: PhoneEntryOptions) {
  const page = usePage()
  const mode = getPhoneMode(page.query)
  const runLater = usePageTimeout()
  const form = usePhoneForm(/^1\d{10}$/)
  let isDone = false

  watch(
    () => form.maxLength,
    (maxLength) => {
      form.telNumber = form.telNumber.slice(0, maxLength)
    },
  )
  useLeaveGuard({
    getLossWarning: () => mode !== 'login' && !isDone && form.telNumber && '填写的手机号不会保留',
    leavePage,
  })

  function finish(phone: Phone, message = SUCCESS_MESSAGES[mode]) {
    isDone = true
    toast(message)
    updateUser(toUserInfo(phone))
    setBindTel(true)
    runLater(LEAVE_DELAY_MS, leavePage)
  }

  const isOwnPhone = async ({ telephone }: Phone) => (await loadBoundPhone()) === telephone

  /**
   * Makes sure that no other account has the phone number, and returns it. Returns nothing if there is nothing left to do on
   * this page, because the number is already the user's own or they can log in with it.
   */
  async function getAvailablePhone(): Promise<Phone | undefined> {
    const { phone } = form
    if (mode === 'login') return phone
    try {
      await checkUserPhoneNotExists(phone, { ignoreToast: true })
      return phone
    } catch (error) {
      if (!isRejection(error)) throw error
      if (await isOwnPhone(phone)) {
        finish(phone, '您已绑定该手机号')
        return undefined
      }
      if (mode === 'bind') {
        await offerLogin(error.userMessage)
        return undefined
      }
      // `error` is silent because of `ignoreToast`. The user sees the message of a new error.
      throw new RequestError(error.msg, 'rejected', { code: error.code })
    }
  }

  /** The user has logged in with WeChat. The account with the phone number is probably an older one of their own. */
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

  // On a page above this one, the user may log in to another account that has a phone number, or bind one to this account. Then
  // this page is no longer needed. If they log in to the same account again, they continue here.
  const initialUserId = getUserId()
  watch([getUserId, lacksPhone], ([newUserId, isPhoneMissing], [previousUserId]) => {
    if (mode !== 'bind' || newUserId === undefined || isPhoneMissing) return
    const isOtherAccount = newUserId !== initialUserId
    const wasPhoneBound = newUserId === previousUserId
    if (isOtherAccount || wasPhoneBound) closePagesBelow([page])
  })

  const sms = useSmsCode(() => {
    if (!form.telNumber) return toast('请填写手机号码')
    if (!form.isPhoneValid) return toast('请输入正确的手机号')
    return getAvailablePhone()
  })

  const setPassword = useAction(async () => {
    const phone = await getAvailablePhone()
    if (phone && topPage.value === page) void openPasswordPage(form)
  })

  const logIn = useAction(async ({ phone, codeOrPassword }: PhoneEntry) => {
    const fields = { phoneNumber: phone.telephone, countryCode: phone.countryCode, code: codeOrPassword }
    completeLogin(await sms.logInWithCode(codeOrPassword, (options) => telLogin(fields, options)))
    finish(phone)
  })

  const submitPhone = useSubmission({
    send: (entry: PhoneEntry, signal) => (mode === 'change' ? changePhone(entry, signal) : bindPhone(entry, signal)),
    receiptCheck: { wasReceived: ({ phone }) => isOwnPhone(phone) },
    isUnique: true,
    onSuccess: ({ phone }) => finish(phone),
    verb: mode === 'change' ? '修改' : '绑定',
  })
  /** A code is sent only to an available number. With a password, that hasn't been checked yet. */
  const checkAndSubmitPhone = useAction(async (entry: PhoneEntry) => {
    const phone = await getAvailablePhone()
    if (phone && topPage.value === page) await submitPhone(entry)
  })

  function confirm() {
    if (isDone) return undefined
    const error = getFormError(form)
    if (error) return toast(error)
    const entry = { phone: form.phone, codeOrPassword: form.codeNumber }
    if (mode === 'login') return logIn(entry)
    return form.usesPassword ? checkAndSubmitPhone(entry) : submitPhone(entry)
  }

  return { mode, form, sms, setPassword, confirm }
}

function getFormError({ telNumber, codeNumber, codeLength, usesPassword }: PhoneForm): string | undefined {
  if (!telNumber) return '请输入手机号码'
  if (!codeNumber) return usesPassword ? '密码不能为空' : '验证码不能为空'
  if (codeNumber.length !== codeLength) return usesPassword ? '密码格式不正确' : '验证码格式不正确'
  return undefined
}

async function bindPhone({ phone, codeOrPassword }: PhoneEntry, signal: AbortSignal) {
  const response = requireData(await newBindTel({ ...phone, checkCode: codeOrPassword }, { signal }))
  if (response.flag) return
  // The server has rejected the number, but with the code for success. An error with any code counts as a rejection.
  throw new RequestError(response.promptMessage || '绑定失败，请稍后再试', 'rejected', { code: RESPONSE_CODE.SUCCESS })
}

const changePhone = ({ phone, codeOrPassword }: PhoneEntry, signal: AbortSignal) =>
  setUserTelephoneNumber({ ...phone, checkCode: codeOrPassword }, { signal })
