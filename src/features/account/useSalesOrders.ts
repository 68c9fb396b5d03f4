import { RequestError } from '@/apis/http'
import { useAction, useCover } from '@/habits'
import { toast } from '@/platform/feedback'
import { salesOrderAddress } from './salesOrders'

/** Signs the coach in to the sales site, and hands its address to `show`. */
export function useSalesOrders(show: (address: string) => unknown) {
  const cover = useCover()
  return useAction(async () => {
    const uncover = cover('正在登录')
    try {
      show(await salesOrderAddress())
    } catch (error) {
      toast(error instanceof RequestError ? error.msg : '订单线索登录失败，请稍后重试')
    } finally {
      uncover()
    }
  })
}
