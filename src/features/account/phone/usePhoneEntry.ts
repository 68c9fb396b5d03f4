import { watch } from 'vue'
import { setUserTelephoneNumber } from '@/apis/account'
import { required } from '@/apis/http'
import { newBindTel, telLogin } from '@/apis/login'
import type { UserInfo } from '@/apis/records/account'
import { checkUserPhoneNotExists } from '@/apis/study'
import { useAction, useLater } from '@/habits'
import { usePage, type Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import { takeLogin } from '@/services/signIn'
import { setBindTel, updateUser } from '@/store/session'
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

function complaint({ telNumber, codeNumber, codeLength, byPassword }: PhoneForm): string | undefined {
  if (!telNumber) return '请输入手机号码'
  if (!codeNumber) return byPassword ? '密码不能为空' : '验证码不能为空'
  if (codeNumber.length !== codeLength) return byPassword ? '密码格式不正确' : '验证码格式不正确'
}

/** Each tells how it went, and answers whether the number is the member's now. */
const SUBMIT: Record<PhoneMode, (phone: PhoneForm['phone'], proof: string) => Promise<boolean>> = {
  async login({ telephone, countryCode }, code) {
    const answer = await telLogin({ phoneNumber: telephone, countryCode, code })
    required(answer?.token)
    toast('登录成功')
    takeLogin(answer)
    return true
  },
  async change(phone, checkCode) {
    await setUserTelephoneNumber({ ...phone, checkCode })
    toast('修改成功')
    return true
  },
  async bind(phone, checkCode) {
    const { flag = false, promptMessage } = required(await newBindTel({ ...phone, checkCode }))
    toast(flag ? '手机号绑定成功' : promptMessage || '绑定失败，请稍后再试')
    return flag
  },
}

/** Logs in with a number, binds the first one or changes it, as the page's query says. */
export function usePhoneEntry({ stored, leave }: PhoneEnding) {
  const mode = modeOf(usePage().query)
  const later = useLater()
  const form = usePhoneForm(/^1\d{10}$/)

  watch(
    () => form.maxLength,
    (length) => (form.telNumber = form.telNumber.slice(0, length)),
  )

  /** Fails for a number that can't be bound, since it has an account. */
  async function freePhone() {
    const { phone } = form
    if (mode !== 'login') await checkUserPhoneNotExists(phone)
    return phone
  }

  const sms = useSmsCode(() => {
    if (!form.telNumber) return toast('请填写手机号码')
    return form.phoneFits ? freePhone() : toast('请输入正确的手机号')
  })

  const setPassword = useAction(async () => {
    await freePhone()
    later(0, () => openPasswordPage(form))
  })

  let done = false
  const confirm = useAction(async () => {
    if (done) return
    const wrong = complaint(form)
    if (wrong) return toast(wrong)
    const { phone } = form
    done = await SUBMIT[mode](phone, form.codeNumber)
    if (!done) return
    updateUser(stored(phone))
    setBindTel(true)
    later(LEAVE_MS, leave)
  })

  return { mode, form, sms, setPassword, confirm }
}
