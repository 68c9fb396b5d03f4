import { createSilentError } from '@/apis/http'
import { replace, switchTab, type Route } from '@/navigation'
import { toast } from '@/platform/feedback'
import { usePageTimeout } from './pageTimers'

/** Why a page can't show its content, and what opens instead. */
export type Redirect =
  /** The home tab. Before that, the user can read the message for `delayMs`. */
  | { message: string; delayMs: number }
  /** Another page, at once. */
  | { message: string; page: Route }

/**
 * For pages whose content may be withdrawn or closed to the user. `redirect` opens the other page, and returns an error
 * that ends the loading, so that the content never appears:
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
  return function redirect(target: Redirect) {
    if ('page' in target) {
      runLater(0, () => replace(target.page.path, target.page.query))
    } else {
      toast(target.message)
      runLater(target.delayMs, () => switchTab('pages/index/Index'))
    }
    return createSilentError(target.message)
  }
}
