import { createSilentError, type RequestError } from '@/apis/http'
import { replace, switchTab, type Route } from '@/navigation'
import { toast } from '@/platform/feedback'
import { usePageTimeout, useRunWhenOnTop } from './pageTimers'

/** `message` tells the user why the page can't show its content. */
export type Redirect =
  /** Shows the message as a toast, and opens the home tab after `delayMs`, when the user has read it. */
  | { message: string; delayMs: number }
  /** Opens another page immediately. The message takes the place of the content until that page appears. */
  | { message: string; page: Route }

/**
 * Leaves a page whose content was withdrawn or is closed to the user. `redirect` opens another page, and returns an
 * error for the caller to throw. The request of the page then fails, so the content never appears:
 *
 *     const redirect = useRedirect()
 *     const column = useRequest(async () => {
 *       const response = requireData(await getColumn({ columnId }))
 *       if (!response.isForSale) throw redirect({ message: '专栏已下架', delayMs: 1500 })
 *       return response
 *     })
 */
export function useRedirect() {
  const runLater = usePageTimeout()
  const runWhenOnTop = useRunWhenOnTop()
  return function redirect(target: Redirect): RequestError {
    if ('page' in target) {
      runWhenOnTop(() => replace(target.page.path, target.page.query))
    } else {
      toast(target.message)
      runLater(target.delayMs, () => switchTab('pages/index/Index'))
    }
    return createSilentError(target.message)
  }
}
