import { telLoginApp, wxLoginApp } from '@/apis/login'
import { useAction, useCover, useLater } from '@/habits'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { saveMemberCid } from '@/services/launch'
import { phoneFields, takeLogin } from '@/services/signIn'
import { goOn } from '@/services/wayOut'
import type { PhoneForm } from '@/features/account/phone/usePhoneForm'

/** The two ways in: by phone number and by WeChat. */
export function useLogin(form: PhoneForm, agreed: () => boolean) {
  const cover = useCover()
  const later = useLater()
  const mayLogin = () => {
    if (!agreed()) toast('请勾选同意协议后再登录')
    return agreed()
  }

  const byPhone = useAction(async () => {
    if (!form.canLogin || !mayLogin()) return
    const { areaCode: code, telNumber: tel } = form
    const uncover = cover('登录中')
    try {
      const answer = await telLoginApp({
        telephone: tel,
        checkCode: form.codeNumber,
        countryCode: code,
        ...(await phoneFields()),
      })
      takeLogin(answer)
      void saveMemberCid()
      if (!answer.login) later(0, () => push('pages/appBindWechat/AppBindWechat', { code, tel }))
      else if (answer.userinfo.telephone) later(0, goOn)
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
      if (answer.userinfo.telephone) {
        later(0, goOn)
        void saveMemberCid()
      } else {
        later(0, () => push('pages/profile/wxLoginPerfectTel/WxLoginPerfectTel', { state: 'bind', code: 1 }))
      }
    } finally {
      uncover()
    }
  })
  return { byPhone, byWechat }
}
