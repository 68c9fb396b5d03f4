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

/**
 * The menu that opens when the user presses the text of a comment or reply for a while. A long press on the avatar
 * opens another menu, with which moderators feature or hide a comment. That one is part of `CommentRow`.
 */
export function useLongPressMenu({ listInfo, replies }: Comments) {
  /** The number that the user calls with a complaint. `CommentBoard` shows it in a dialog, and clears it afterwards. */
  const complaintPhone = ref('')
  const showComplaintPhone = useAction(async () => {
    const service = await getCustomerServiceInfo({}, { ignoreToast: true }).catch(() => null)
    complaintPhone.value = service?.servicePhone ?? ''
    if (!complaintPhone.value) toast('客服电话加载失败，请稍后再试')
  })
  const complaintItem: MenuItem = { label: '投诉', onSelect: showComplaintPhone }

  /** Hides the reply of another user from everybody. */
  async function hideReply(reply: ShortVideoReply) {
    if (await confirmShielding()) await replies.remove(reply)
  }

  function getReplyItems(reply: ShortVideoReply): MenuItem[] {
    const items: MenuItem[] = [complaintItem, { label: '复制', onSelect: () => copyText(reply.replyContent ?? '') }]
    const isOwnReply = reply.selfIdentity
    const isModerator = listInfo.value.adminIdentity
    if (isOwnReply) items.push({ label: '删除', onSelect: () => replies.remove(reply) })
    else if (isModerator) items.push({ label: '屏蔽', onSelect: () => hideReply(reply) })
    return items
  }

  async function openMenu(items: MenuItem[]) {
    const selectedIndex = await showActionSheet(items.map(({ label }) => label))
    const wasDismissed = selectedIndex < 0
    if (!wasDismissed) items[selectedIndex].onSelect()
  }

  return {
    complaintPhone,
    /** Unlike replies, comments can't be copied. */
    openCommentMenu: () => openMenu([complaintItem]),
    openReplyMenu: (reply: ShortVideoReply) => openMenu(getReplyItems(reply)),
  }
}
