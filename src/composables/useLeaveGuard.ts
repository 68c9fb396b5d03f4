import { onBackPress, onUnload, warnBeforeReload, type GetReloadWarning } from '@/navigation'
import { showDialog } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'

interface LeaveGuardOptions {
  /** Says what the user would lose, such as "已选的图片不会保留". Returns nothing if the page can be left without a question. */
  getLossWarning: GetReloadWarning
  /** Runs when the user has confirmed, or didn't have to. By default it goes back. */
  leavePage?(): unknown
  title?: string
  confirmText?: string
}

/**
 * Asks before the user leaves a page with content that isn't stored, such as pictures, phone numbers and passwords.
 * Texts are better kept with `useDraft`. The question appears on the back key, and when the returned function is
 * called: use that for a cancel button.
 */
export function useLeaveGuard({
  getLossWarning,
  leavePage = goBackOrHome,
  title = '确定离开吗？',
  confirmText = '离开',
}: LeaveGuardOptions): () => Promise<void> {
  let isDialogOpen = false
  const pageClosing = new Promise<void>((resolve) => onUnload(resolve))

  async function confirmAndLeave(warning: string) {
    if (isDialogOpen) return
    isDialogOpen = true
    const { confirmed } = await showDialog({
      title,
      text: warning,
      confirmText,
      cancelText: '继续填写',
      showCancel: true,
      isCancelPrimary: true,
      dismissWhen: pageClosing,
    })
    isDialogOpen = false
    if (confirmed) await leavePage()
  }

  // The app also asks before it reloads itself.
  warnBeforeReload(getLossWarning)
  onBackPress(() => {
    const warning = getLossWarning()
    if (!warning) return false
    void confirmAndLeave(warning)
    return true
  })
  return async () => {
    const warning = getLossWarning()
    if (warning) await confirmAndLeave(warning)
    else await leavePage()
  }
}
