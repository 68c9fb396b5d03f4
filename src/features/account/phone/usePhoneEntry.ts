import { watch } from 'vue'
import { setUserTelephoneNumber } from '@/apis/account'
import { isRefusal, RequestError, required, RESPONSE_CODE } from '@/apis/http'
import { newBindTel, telLogin } from '@/apis/login'
import type { UserInfo } from '@/apis/records/account'
import { checkUserPhoneNotExists } from '@/apis/study'
import { useAction, useHandIn, useLater, useLeaving } from '@/habits'
import { closeCovered, push, topPage, usePage, type Query } from '@/navigation'
import { dialog, toast } from '@/platform/feedback'
import { takeLogin } from '@/services/signIn'
import { LOGIN_PAGE } from '@/store/gate'
import { lacksPhone, setBindTel, updateUser, userId } from '@/store/session'
import { boundPhone } from './boundPhone'
import { openPasswordPage, usePhoneForm, type PhoneForm } from './usePhoneForm'
import { useSmsCode } from './useSmsCode'

type PhoneMode = 'login' | 'bind' | 'change'
export const modeOf = ({ state, code }: Query): PhoneMode =>
  state !== 'bind' ? 'login' : code === '0' ? 'change' : 'bind'

/** What a page does with a number that the server has taken. */
export interface PhoneEnding {
  /** What the stored user learns of it. */
  stored(phone: PhoneForm['phone']): UserInfo
  leave(): unknown
}

const LEAVE_MS = 1500

interface Entered {
  phone: PhoneForm['phone']
  /** The code, or the password of a number that has one. */
  proof: string
}

function complaint({ telNumber, codeNumber, codeLength, byPassword }: PhoneForm): string | undefined {
  if (!telNumber) return '请输入手机号码'
  if (!codeNumber) return byPassword ? '密码不能为空' : '验证码不能为空'
  if (codeNumber.length !== codeLength) return byPassword ? '密码格式不正确' : '验证码格式不正确'
}

/** Both come with a code that the server takes only once. */
const ATTACH = {
  async bind({ phone, proof }: Entered, signal: AbortSignal) {
    const { flag = false, promptMessage } = required(await newBindTel({ ...phone, checkCode: proof }, { signal }))
    // This refusal comes as an answer.
    if (!flag) throw new RequestError(promptMessage || '绑定失败，请稍后再试', { code: RESPONSE_CODE.SUCCESS })
  },
  change: ({ phone, proof }: Entered, signal: AbortSignal) =>
    setUserTelephoneNumber({ ...phone, checkCode: proof }, { signal }),
}
const DONE = { login: '登录成功', bind: '手机号绑定成功', change: '修改成功' }

/** Logs in with a number, binds the first one or changes it, as the page's query says. */
export function usePhoneEntry({ stored, leave }: PhoneEnding) {
  const page = usePage()
  const mode = modeOf(page.query)
  const later = useLater()
  const form = usePhoneForm(/^1\d{10}$/)
  let done = false

  watch(
    () => form.maxLength,
    (length) => (form.telNumber = form.telNumber.slice(0, length)),
  )
  useLeaving({ loses: () => mode !== 'login' && !done && form.telNumber && '填写的手机号不会保留', leave })

  const isOwn = async ({ telephone }: PhoneForm['phone']) => (await boundPhone()) === telephone

  function finish(phone: PhoneForm['phone'], words = DONE[mode]) {
    done = true
    toast(words)
    updateUser(stored(phone))
    setBindTel(true)
    later(LEAVE_MS, leave)
  }

  /** Fails for a number that can't be bound, since it has an account. Nothing is left to do where that account is the member's. */
  async function freePhone() {
    const { phone } = form
    if (mode === 'login') return phone
    try {
      await checkUserPhoneNotExists(phone, { ignoreToast: true })
      return phone
    } catch (error) {
      if (!isRefusal(error)) throw error
      if (await isOwn(phone)) return finish(phone, '您已绑定该手机号')
      if (mode === 'bind') return offerLogin(error.words)
      throw new RequestError(error.msg, { code: error.code })
    }
  }

  /** The number's account is most likely the member's own, from before they came by WeChat. */
  async function offerLogin(refusal: string) {
    const { confirmed } = await dialog({
      title: refusal,
      text: '如果是您的，可以直接用它登录',
      confirmText: '用它登录',
      cancelText: '换个号码',
      showCancel: true,
    })
    if (confirmed) await push(LOGIN_PAGE, { tel: form.telNumber })
  }
  // That account needs no number, or one was bound above. Whoever turns the login down, or comes back as themselves, goes on here.
  const owner = userId()
  watch([userId, lacksPhone], ([now, lacking], [before]) => {
    const isSettled = now !== undefined && !lacking && (now !== owner || now === before)
    if (mode === 'bind' && isSettled) closeCovered([page])
  })

  const sms = useSmsCode(() => {
    if (!form.telNumber) return toast('请填写手机号码')
    return form.phoneFits ? freePhone() : toast('请输入正确的手机号')
  })

  const setPassword = useAction(async () => {
    if ((await freePhone()) && topPage.value === page) void openPasswordPage(form)
  })

  const logIn = useAction(async ({ phone, proof }: Entered) => {
    const fields = { phoneNumber: phone.telephone, countryCode: phone.countryCode, code: proof }
    takeLogin(await sms.spend(proof, (options) => telLogin(fields, options)))
    finish(phone)
  })
  const attach = useHandIn({
    send: (entered: Entered, signal) => ATTACH[mode === 'change' ? 'change' : 'bind'](entered, signal),
    arrived: ({ phone }) => isOwn(phone),
    single: true,
    done: ({ phone }) => finish(phone),
    verb: mode === 'change' ? '修改' : '绑定',
  })
  /** Before a code goes out the server was asked whose number it is. A password comes without one. */
  const attachByPassword = useAction(async (entered: Entered) => {
    if ((await freePhone()) && topPage.value === page) await attach(entered)
  })

  function confirm() {
    if (done) return
    const wrong = complaint(form)
    if (wrong) return toast(wrong)
    const entered = { phone: form.phone, proof: form.codeNumber }
    if (mode === 'login') return logIn(entered)
    return form.byPassword ? attachByPassword(entered) : attach(entered)
  }

  return { mode, form, sms, setPassword, confirm }
}
