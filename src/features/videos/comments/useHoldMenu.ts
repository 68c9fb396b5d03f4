import { ref } from 'vue'
import type { ShortVideoReply } from '@/apis/records/videos'
import { getCustomerServiceInfo } from '@/apis/shop'
import { useAction } from '@/habits'
import { copyText } from '@/platform/clipboard'
import { actionSheet, toast } from '@/platform/feedback'
import { confirmShielding } from '@/services/posts/operations'
import type { Comments } from './useComments'

/** What a long press on a comment or a reply offers. */
export function useHoldMenu(comments: Comments) {
  /** Complaints are taken by telephone; while this holds a number, its dialog is open. */
  const servicePhone = ref('')
  const complain = useAction(async () => {
    const service = await getCustomerServiceInfo({}, { ignoreToast: true }).catch(() => null)
    servicePhone.value = service?.servicePhone ?? ''
    if (!servicePhone.value) toast('客服电话加载失败，请稍后再试')
  })

  function entriesFor(reply?: ShortVideoReply): Array<[label: string, run: () => unknown]> {
    const entries: ReturnType<typeof entriesFor> = [['投诉', complain]]
    if (!reply) return entries
    entries.push(['复制', () => copyText(reply.replyContent ?? '')])
    const remove = () => comments.removeReply(reply)
    if (reply.selfIdentity) entries.push(['删除', remove])
    else if (comments.about.value.adminIdentity)
      entries.push(['屏蔽', async () => (await confirmShielding()) && remove()])
    return entries
  }

  async function offer(reply?: ShortVideoReply) {
    const entries = entriesFor(reply)
    const chosen = await actionSheet(entries.map(([label]) => label))
    entries[chosen]?.[1]()
  }

  return { servicePhone, offer }
}
