import { withdrawPrivacyConsent } from '@/apis/account'
import { isHandledByApp } from '@/apis/http'
import { getLegalText } from '@/features/account/legalPages'
import { useAction, useLoadingOverlay } from '@/composables'
import { onTitleButton, usePage } from '@/navigation'
import { showDialog, toast } from '@/platform/feedback'
import { quit } from '@/platform/quit'
import { isAndroid } from '@/platform/system'
import { AGREEMENT } from '@/services/agreements'
import { saveConsent } from '@/services/consent'
import { resetPlayer } from '@/store/player'
import { isLoggedIn } from '@/store/session'
import { wait } from '@/utils/wait'

const RED = '#d93025'

/** How long the user can read the last message before the app closes. */
const GOODBYE_MS = 1200

/**
 * Adds a button to the title bar with which users withdraw their consent to the privacy agreement. After that, the app
 * closes. The button only appears on Android, and only if the page shows the privacy agreement and not another legal
 * text.
 */
export function useConsentWithdrawal() {
  const page = usePage()
  const showOverlay = useLoadingOverlay()
  const isPrivacyAgreement = getLegalText(page).type === AGREEMENT.privacy
  if (!isAndroid() || !isPrivacyAgreement) return
  page.options.buttons = [{ text: '撤回同意', color: RED }]

  const withdrawConsent = useAction(async () => {
    const { confirmed } = await showDialog({
      title: '撤回隐私政策同意',
      text: '撤回后将停止使用统计分析和消息推送服务，并退出应用。下次启动时，需重新同意隐私政策后才能继续使用。',
      confirmText: '确认撤回',
      confirmColor: RED,
      cancelText: '暂不撤回',
      showCancel: true,
    })
    if (!confirmed) return
    const hideOverlay = showOverlay('正在撤回')
    try {
      // The consent of guests is only stored on the phone.
      if (isLoggedIn()) await withdrawOnServer()
      resetPlayer() // Nothing should play while the app closes.
      await saveConsent(false)
    } catch (error) {
      // The app reacts to some errors by itself, for example by opening the login page.
      if (!isHandledByApp(error)) toast('撤回失败，请检查网络后重试', 2500)
      return
    } finally {
      hideOverlay()
    }
    toast('已撤回，即将退出应用', GOODBYE_MS)
    await wait(GOODBYE_MS)
    quit()
  })
  onTitleButton(withdrawConsent)
}

async function withdrawOnServer() {
  // Only `true` confirms the withdrawal. Any other value, such as 1, counts as a failure.
  const isWithdrawn: unknown = await withdrawPrivacyConsent()
  if (isWithdrawn !== true) throw new Error('The server has not withdrawn the consent')
}
