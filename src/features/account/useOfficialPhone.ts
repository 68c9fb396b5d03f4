import { computed } from 'vue'
import { introduce } from '@/apis/account'
import { useAction, useRequest } from '@/composables'
import { onReturn } from '@/navigation'
import { toast } from '@/platform/feedback'
import { makeCall } from '@/services/phone'

/**
 * The platform's own phone number, and an action to call it. If the number couldn't be loaded, the action tries that again.
 * Before the call, `requestPermission` can prevent it by returning false.
 */
export function useOfficialPhone(requestPermission: () => Promise<boolean> | boolean = () => true) {
  const contact = useRequest(introduce)
  onReturn(contact.reload)
  const phoneNumber = computed(() => contact.data.value?.telephone ?? '')

  const call = useAction(async () => {
    if (!phoneNumber.value) await contact.reload()
    if (!phoneNumber.value) {
      toast('暂时无法获取电话，请稍后再试')
      return
    }
    const isAllowed = await requestPermission()
    if (isAllowed) await makeCall(phoneNumber.value).catch(() => toast('拨打失败'))
  })

  return { phoneNumber, call }
}
