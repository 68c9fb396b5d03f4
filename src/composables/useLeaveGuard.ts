import { onBackPress, onUnload, warnBeforeReload } from '@/navigation'
import { showDialog } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'

interface LeaveGuardOptions {
  /** Says what the user would lose, such as "已选的图片不会保留". Returns a falsy value if there is nothing to lose. */
  getLossWarning(): string | undefined | false
  /**
   * Leaves the page, once the user has confirmed or if there is nothing to lose. By default it goes back. It must not
   * call `pressBack`, which would ask the user again.
   */
  leavePage?(): unknown
  title?: string
  confirmText?: string
}

/**
 * Asks before the user leaves a page with content that isn't stored, such as pictures, phone numbers and passwords.
 * Texts are better kept with `useDraft`. The question appears when the user presses the back key, and before the app
 * reloads itself.
 *
 * Returns the click handler for a cancel button.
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

  warnBeforeReload(getLossWarning)
  onBackPress(() => {
    const warning = getLossWarning()
    if (!warning) return false // The page closes as usual.
    void confirmAndLeave(warning)
    return true // The page stays open.
  })
  return async () => {
    const warning = getLossWarning()
    if (warning) await confirmAndLeave(warning)
    else await leavePage()
  }
}
