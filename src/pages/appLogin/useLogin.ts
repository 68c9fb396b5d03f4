import { telLoginApp, wxLoginApp } from '@/apis/login'
import { useAction, useLoadingOverlay, useRunWhenOnTop } from '@/composables'
import { BIND_PHONE_QUERY } from '@/features/account/phone/phonePurpose'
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
  /**
   * The phone number of an older account that belongs to the same person. Set if the user has logged in with WeChat,
   * and has come here to change to the older account.
   */
  const { tel: phoneOfSamePerson } = usePage().query

  function requireAgreement(): boolean {
    if (hasAgreed()) return true
    toast('请勾选同意协议后再登录')
    return false
  }

  const logInWithPhone = useAction(async () => {
    if (!form.canLogin || !requireAgreement()) return
    const { areaCode, telNumber, codeNumber } = form
    const hideOverlay = showOverlay('登录中')
    try {
      const deviceFields = await getDeviceFields()
      const fields = { telephone: telNumber, checkCode: codeNumber, countryCode: areaCode, ...deviceFields }
      const response = await sms.logInWithCode(codeNumber, (options) => telLoginApp(fields, options))
      completeLogin(response, { isSamePerson: telNumber === phoneOfSamePerson })
      const isNewAccount = !response.login
      runWhenOnTop(() =>
        isNewAccount ? replace(BIND_WECHAT_PAGE, { code: areaCode, tel: telNumber }) : leaveLoginPages(),
      )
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
      if (!fields) return
      const response = await wxLoginApp(fields)
      completeLogin(response)
      const hasPhone = Boolean(response.userinfo.telephone)
      runWhenOnTop(() => (hasPhone ? leaveLoginPages() : replace(BIND_PHONE_PAGE, BIND_PHONE_QUERY)))
    } finally {
      hideOverlay()
    }
  })

  return { logInWithPhone, logInWithWechat }
}
