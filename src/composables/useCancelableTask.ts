import { RequestError } from '@/apis/http'
import { usePage, type Page } from '@/navigation'
import { showDialog } from '@/platform/feedback'

/**
 * Runs a long task that comes before a submission, such as the upload of photos. If the user presses the back key
 * meanwhile, a dialog offers to cancel the task. The page and its content stay. `verb` is the Chinese word for the task
 * in this dialog.
 *
 *     const runUpload = useCancelableTask('上传')
 *     const fields = await runUpload((signal) => form.upload(signal))
 */
export function useCancelableTask(verb: string) {
  const page = usePage()
  return async <T>(task: (signal: AbortSignal) => Promise<T>): Promise<T> => {
    const abortController = new AbortController()
    const stopConfirming = confirmCancelOnBack(page, verb, abortController)
    try {
      return await task(abortController.signal)
    } catch (error) {
      if (abortController.signal.aborted) throw new RequestError(`已停止${verb}`)
      throw error
    } finally {
      stopConfirming()
    }
  }
}

/**
 * Makes the back key open a dialog in which the user can cancel the running task, until the returned function is
 * called. If the user cancels, `abortController` aborts, and the next back press leaves the page.
 */
export function confirmCancelOnBack(page: Page, verb: string, abortController: AbortController): () => void {
  let isDialogOpen = false
  let closeDialog = () => {}
  const taskEnd = new Promise<void>((resolve) => {
    closeDialog = resolve
  })

  async function askToCancel() {
    isDialogOpen = true
    const { confirmed } = await showDialog({
      title: `正在${verb}`,
      text: `现在离开会停止${verb}，内容会留在这里`,
      confirmText: `停止${verb}`,
      cancelText: '继续等待',
      showCancel: true,
      isCancelPrimary: true,
      dismissWhen: taskEnd,
    })
    isDialogOpen = false
    if (confirmed) abortController.abort()
  }

  function onBack() {
    if (abortController.signal.aborted) return false
    if (!isDialogOpen) void askToCancel()
    return true
  }

  page.backHandlers.push(onBack)
  return () => {
    page.backHandlers.splice(page.backHandlers.indexOf(onBack), 1)
    closeDialog()
  }
}
