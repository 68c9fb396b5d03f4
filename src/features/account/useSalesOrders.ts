import { RequestError } from '@/apis/http'
import { useAction, useLoadingOverlay } from '@/composables'
import { toast } from '@/platform/feedback'
import { loadSalesOrderUrl } from './salesOrders'

/** Returns an action that logs the user in to the website with their sales orders, and passes its address to `openUrl`. */
export function useSalesOrders(openUrl: (url: string) => unknown) {
  const showOverlay = useLoadingOverlay()
  return useAction(async () => {
    const hideOverlay = showOverlay('正在登录')
    try {
      openUrl(await loadSalesOrderUrl())
    } catch (error) {
      toast(error instanceof RequestError ? error.msg : '订单线索登录失败，请稍后重试')
    } finally {
      hideOverlay()
    }
  })
}
