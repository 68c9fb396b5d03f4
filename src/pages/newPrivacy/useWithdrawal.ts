import { RequestError } from '@/apis/http'
import { withdrawPrivacyConsent } from '@/apis/member'
import { legalText } from '@/features/account/legalText'
import { useAction, useCover } from '@/habits'
import { onTitleButton, usePage } from '@/navigation'
import { dialog, toast } from '@/platform/feedback'
import { quit } from '@/platform/runtime'
import { isAndroid } from '@/platform/system'
import { AGREEMENT } from '@/services/agreements'
import { setConsent } from '@/services/consent'
import { resetPlayer } from '@/store/player'
import { isLoggedIn } from '@/store/session'
import { wait } from '@/utils/wait'

const RED = '#d93025'

/** On Android the privacy agreement's title bar takes the consent back, which ends the app. */
export function useWithdrawal() {
  const page = usePage()
  const cover = useCover()
  if (!isAndroid() || legalText(page).type !== AGREEMENT.privacy) return
  page.options.buttons = [{ text: '撤回同意', color: RED }]

  const withdraw = useAction(async () => {
    const { confirmed } = await dialog({
      title: '撤回隐私政策同意',
      text: '撤回后将停止使用统计分析和消息推送服务，并退出应用。下次启动时，需重新同意隐私政策后才能继续使用。',
      confirmText: '确认撤回',
      confirmColor: RED,
      cancelText: '暂不撤回',
      showCancel: true,
    })
    if (!confirmed) return
    const uncover = cover('正在撤回')
    try {
      // Somebody without an account has nothing on the server to withdraw.
      if (isLoggedIn() && (await withdrawPrivacyConsent()) !== true) throw new Error('not withdrawn')
      resetPlayer()
      await setConsent(false)
    } catch (error) {
      if (!(error instanceof RequestError && error.handled)) toast('撤回失败，请检查网络后重试', 2500)
      return
    } finally {
      uncover()
    }
    toast('已撤回，即将退出应用', 1200)
    await wait(1200)
    quit()
  })
  onTitleButton(withdraw)
}
