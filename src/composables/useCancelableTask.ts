import { RequestError } from '@/apis/http'
import { usePage } from '@/navigation'
import { confirmCancelOnBack } from './submission/confirmCancelOnBack'

/**
 * Runs a long task that comes before a submission, such as the upload of photos. If the user presses the back key
 * meanwhile, a dialog offers to cancel the task. The page and its content stay. `verb` is the Chinese word for the task
 * in this dialog, such as "上传" (upload).
 *
 *     const runUpload = useCancelableTask('上传')
 *     const fields = await runUpload((signal) => form.upload(signal))
 */
export function useCancelableTask(verb: string) {
  const page = usePage()
  return async <T>(task: (signal: AbortSignal) => Promise<T>): Promise<T> => {
    const abortController = new AbortController()
    const { signal } = abortController
    const removeBackHandler = confirmCancelOnBack(page, verb, abortController)
    try {
      const result = await task(signal)
      // If the user cancels just before the task finishes, the caller must not go on to submit its result.
      if (!signal.aborted) return result
    } catch (error) {
      if (!signal.aborted) throw error
    } finally {
      removeBackHandler()
    }
    throw new RequestError(`已停止${verb}`)
  }
}
