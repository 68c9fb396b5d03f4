import { telLoginApp, wxLoginApp } from '@/apis/login'
import { useAction, useLoadingOverlay, useRunWhenOnTop } from '@/composables'
import { BIND_PHONE_QUERY } from '@/features/account/phone/phonePurpose'
import { useCodeLogin } from '@/features/account/phone/useCodeLogin'
import type { PhoneForm } from '@/features/account/phone/usePhoneForm'
import type { SmsCode } from '@/features/account/phone/useSmsCode'
import { replace, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { leaveLoginPages, getDeviceFields, completeLogin } from '@/services/login'
import { BIND_PHONE_PAGE, BIND_WECHAT_PAGE } from '@/store/loginPage'

/**
 * The two ways to log in: with a phone number and with WeChat. For both, the user first has to agree to the legal
 * texts.
 */
export function useLogin(form: PhoneForm, sms: SmsCode, hasAgreed: () => boolean) {
  const showOverlay = useLoadingOverlay()
  const runWhenOnTop = useRunWhenOnTop()
  const logInWithCode = useCodeLogin(sms)
  /**
   * The phone number of the user's older account. Set if the user has logged in with WeChat, and has then opened this
   * page to switch to that account.
   */
  const { tel: phoneOfOlderAccount } = usePage().query

  function requireAgreement(): boolean {
    if (hasAgreed()) return true
    toast('请勾选同意协议后再登录')
    return false
  }

  const logInWithPhone = useAction(async () => {
    if (!form.canLogin) return // The button looks disabled.
    if (!requireAgreement()) return
    const { telephone, countryCode } = form.phone
    const codeOrPassword = form.codeNumber
    const hideOverlay = showOverlay('登录中')
    try {
      const deviceFields = await getDeviceFields()
      const fields = { telephone, checkCode: codeOrPassword, countryCode, ...deviceFields }
      // `logInWithCode` sends the request, and explains what to do if the response to an earlier attempt was lost.
      const response = await logInWithCode(codeOrPassword, (requestOptions) => telLoginApp(fields, requestOptions))
      // For a change to another account of the same person, the app keeps the open pages.
      completeLogin(response, { isSamePerson: telephone === phoneOfOlderAccount })
      // In spite of its name, `login` is false if this login has created the account.
      const isNewAccount = !response.login
      runWhenOnTop(() => {
        if (isNewAccount) return replace(BIND_WECHAT_PAGE, { code: countryCode, tel: telephone })
        return leaveLoginPages()
      })
    } finally {
      hideOverlay()
    }
  })

  const logInWithWechat = useAction(async () => {
    if (!requireAgreement()) return
    const hideOverlay = showOverlay('加载中')
    try {
      const { requestWechatIdentity } = await import('@/services/wechatAccount')
      const fields = await requestWechatIdentity('微信登录失败')
      if (!fields) return // The user has canceled, or has already seen an error message.
      const response = await wxLoginApp(fields)
      completeLogin(response)
      const hasPhone = Boolean(response.userinfo.telephone)
      runWhenOnTop(() => {
        if (!hasPhone) return replace(BIND_PHONE_PAGE, BIND_PHONE_QUERY)
        return leaveLoginPages()
      })
    } finally {
      hideOverlay()
    }
  })

  return { logInWithPhone, logInWithWechat }
}
