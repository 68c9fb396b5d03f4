import type { Page } from '@/navigation'
import { showDialog } from '@/platform/feedback'

/**
 * While a task is running, makes the back key ask whether to cancel it. Call the returned function when the task ends.
 *
 * If the user cancels, `abortController` aborts, and the next back press leaves the page. `verb` is the Chinese word
 * for the task in this dialog, such as "上传" (upload).
 */
export function confirmCancelOnBack(page: Page, verb: string, abortController: AbortController): () => void {
  let isDialogOpen = false
  let closeDialog = () => {}
  const dialogClosing = new Promise<void>((resolve) => {
    closeDialog = resolve
  })

  async function askToCancel() {
    isDialogOpen = true
    const { confirmed: shouldStop } = await showDialog({
      title: `正在${verb}`,
      text: `现在离开会停止${verb}，内容会留在这里`,
      confirmText: `停止${verb}`,
      cancelText: '继续等待',
      showCancel: true,
      isCancelPrimary: true,
      dismissWhen: dialogClosing,
    })
    isDialogOpen = false
    if (shouldStop) abortController.abort()
  }

  /** Returns true if the page has to stay open. */
  function onBack(): boolean {
    if (abortController.signal.aborted) return false
    if (!isDialogOpen) void askToCancel()
    return true
  }

  page.backHandlers.add(onBack)
  return () => {
    page.backHandlers.delete(onBack)
    closeDialog()
  }
}
