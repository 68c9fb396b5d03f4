import { getCustomerServiceInfo } from '@/apis/shop'
import { useAction, useRecord } from '@/habits'
import { showModal } from '@/platform/feedback'
import { makeCall } from '@/services/phone'

/** Answers how to offer the call. The number is fetched with the page, and again at the tap if that failed. */
export function useCustomerService() {
  const service = useRecord(() => getCustomerServiceInfo())

  return useAction(async () => {
    const found = service.data.value ?? (await service.reload())
    if (!found) throw service.failure.value
    const { servicePhone = '', serviceTime = '' } = found
    const texts = `${servicePhone}\n${serviceTime}`
    if (await showModal({ title: '联系客服', texts, confirmText: '呼叫' })) await makeCall(servicePhone)
  })
}
