import { RequestError } from '@/apis/http'
import { useAction, useLoadingOverlay } from '@/composables'
import { toast } from '@/platform/feedback'
import { loadParentCoachSalesOrderUrl } from './salesOrders'

/**
 * Returns an action that opens the website with the user's sales orders. The address contains a new ticket, with which
 * the website logs the user in. The caller opens the address in `openUrl`.
 */
export function useOpenSalesOrders(openUrl: (url: string) => unknown) {
  const showOverlay = useLoadingOverlay()
  return useAction(async () => {
    const hideOverlay = showOverlay('正在登录')
    try {
      openUrl(await loadParentCoachSalesOrderUrl())
    } catch (error) {
      toast(error instanceof RequestError ? error.msg : '订单线索登录失败，请稍后重试')
    } finally {
      hideOverlay()
    }
  })
}
