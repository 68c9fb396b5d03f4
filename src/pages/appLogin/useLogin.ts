import { telLoginApp, wxLoginApp } from '@/apis/login'
import { useAction, useCover, useLater } from '@/habits'
import { replace, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { leaveLogin, phoneFields, takeLogin } from '@/services/signIn'
import { BIND_PHONE_PAGE, BIND_WECHAT_PAGE } from '@/store/gate'
import type { PhoneForm } from '@/features/account/phone/usePhoneForm'
import type { SmsCode } from '@/features/account/phone/useSmsCode'

/** The two ways in: by phone number and by WeChat. */
export function useLogin(form: PhoneForm, sms: SmsCode, agreed: () => boolean) {
  const cover = useCover()
  const later = useLater()
  /** The number of an account of theirs that a member would rather go on with. */
  const { tel: otherAccount } = usePage().query
  const mayLogin = () => {
    if (!agreed()) toast('请勾选同意协议后再登录')
    return agreed()
  }

  const byPhone = useAction(async () => {
    if (!form.canLogin || !mayLogin()) return
    const { areaCode: code, telNumber: tel } = form
    const uncover = cover('登录中')
    try {
      const fields = { telephone: tel, checkCode: form.codeNumber, countryCode: code, ...(await phoneFields()) }
      const answer = await sms.spend(fields.checkCode, (options) => telLoginApp(fields, options))
      takeLogin(answer, { samePerson: tel === otherAccount })
      later(0, () => (answer.login ? leaveLogin() : replace(BIND_WECHAT_PAGE, { code, tel })))
    } finally {
      uncover()
    }
  })

  const byWechat = useAction(async () => {
    if (!mayLogin()) return
    const uncover = cover('加载中')
    try {
      const { wechatFields } = await import('@/services/wechatAccount')
      const fields = await wechatFields('微信登录失败')
      if (!fields) return
      const answer = await wxLoginApp(fields)
      takeLogin(answer)
      later(0, () => (answer.userinfo.telephone ? leaveLogin() : replace(BIND_PHONE_PAGE, { state: 'bind', code: 1 })))
    } finally {
      uncover()
    }
  })
  return { byPhone, byWechat }
}
