import { computed } from 'vue'
import { loadServiceContact } from '@/apis/help'
import { useAction, useHasUserLeft, useRequest } from '@/composables'
import { onReturn } from '@/navigation'
import { toast } from '@/platform/feedback'
import { makeCall } from '@/services/phone'

/**
 * The phone number of the platform, and an action that calls it. If the number couldn't be loaded, the action loads it
 * first. `requestPermission` runs before the call, and can prevent it by returning false.
 */
export function useOfficialPhone(requestPermission: () => Promise<boolean> | boolean = () => true) {
  const hasUserLeft = useHasUserLeft()
  const contact = useRequest(loadServiceContact)
  onReturn(contact.reload)
  const phoneNumber = computed(() => contact.data.value?.telephone ?? '')

  const call = useAction(async () => {
    if (!phoneNumber.value) await contact.reload()
    if (hasUserLeft()) return
    if (!phoneNumber.value) {
      toast('暂时无法获取电话，请稍后再试')
      return
    }
    const isAllowed = await requestPermission()
    if (!isAllowed) return
    try {
      await makeCall(phoneNumber.value)
    } catch {
      toast('拨打失败')
    }
  })

  return { phoneNumber, call }
}
