import { ref } from 'vue'
import type { ShortVideoReply } from '@/apis/records/videos'
import { getCustomerServiceInfo } from '@/apis/shop'
import { useAction } from '@/composables'
import { copyText } from '@/platform/clipboard'
import { showActionSheet, toast } from '@/platform/feedback'
import { confirmShielding } from '@/services/posts/moderation'
import type { Comments } from './useComments'

interface MenuItem {
  label: string
  onSelect(): unknown
}

/** The menu that opens by a long press on a comment or a reply. */
export function useLongPressMenu(comments: Comments) {
  /** The number that the user calls to complain about a comment. While this is set, a dialog shows it. */
  const servicePhone = ref('')
  const showServicePhone = useAction(async () => {
    const service = await getCustomerServiceInfo({}, { ignoreToast: true }).catch(() => null)
    servicePhone.value = service?.servicePhone ?? ''
    if (!servicePhone.value) toast('客服电话加载失败，请稍后再试')
  })

  async function shieldReply(reply: ShortVideoReply) {
    if (await confirmShielding()) await comments.replies.remove(reply)
  }

  function getMenuItems(reply?: ShortVideoReply): MenuItem[] {
    const items: MenuItem[] = [{ label: '投诉', onSelect: showServicePhone }]
    if (!reply) return items
    items.push({ label: '复制', onSelect: () => copyText(reply.replyContent ?? '') })
    const isModerator = comments.latestResponse.value.adminIdentity
    const isOwnReply = reply.selfIdentity
    if (isOwnReply) items.push({ label: '删除', onSelect: () => comments.replies.remove(reply) })
    else if (isModerator) items.push({ label: '屏蔽', onSelect: () => shieldReply(reply) })
    return items
  }

  /** Pass the reply that the user has pressed, or nothing for the comment itself. */
  async function openMenu(reply?: ShortVideoReply) {
    const items = getMenuItems(reply)
    const index = await showActionSheet(items.map(({ label }) => label))
    items[index]?.onSelect()
  }

  return { servicePhone, openMenu }
}
