import { getCustomerServiceInfo } from '@/apis/shop'
import { useAction, useHasUserLeft, useRequest } from '@/composables'
import { showModal } from '@/platform/feedback'
import { makeCall } from '@/services/phone'

/**
 * Returns an action that shows the phone number of the shop's customer service and offers to call it. The number is
 * loaded with the page. If that has failed, the action loads it again.
 */
export function useCustomerService() {
  const hasUserLeft = useHasUserLeft()
  const serviceRequest = useRequest(() => getCustomerServiceInfo())

  return useAction(async () => {
    const service = serviceRequest.data.value ?? (await serviceRequest.reload())
    if (hasUserLeft()) return
    if (!service) throw serviceRequest.error.value // `useAction` shows the reason.
    const { servicePhone = '', serviceTime = '' } = service
    const wantsToCall = await showModal({
      title: '联系客服',
      texts: `${servicePhone}\n${serviceTime}`,
      confirmText: '呼叫',
    })
    if (wantsToCall) await makeCall(servicePhone)
  })
}
