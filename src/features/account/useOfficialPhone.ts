import { computed } from 'vue'
import { introduce } from '@/apis/account'
import { useAction, useRecord } from '@/habits'
import { onReturn } from '@/navigation'
import { toast } from '@/platform/feedback'
import { makeCall } from '@/services/phone'

/** The platform's own number. A tap asks for it again where it didn't come. */
export function useOfficialPhone(mayCall: () => Promise<boolean> | boolean = () => true) {
  const contact = useRecord(introduce)
  onReturn(contact.reload)
  const number = computed(() => contact.data.value?.telephone ?? '')

  const call = useAction(async () => {
    if (!number.value) await contact.reload()
    if (!number.value) toast('暂时无法获取电话，请稍后再试')
    else if (await mayCall()) await makeCall(number.value).catch(() => toast('拨打失败'))
  })
  return { number, call }
}
