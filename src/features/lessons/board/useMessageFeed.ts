import { shallowRef } from 'vue'
import { isRejection, requireData } from '@/apis/http'
import type { FeedMessage } from '@/apis/records/lessons'
import { getTeamHomeworkFunction, getUserLeaveMessage, praiseLesson, saveZarvicMessageLike } from '@/apis/study'
import { useAction, usePagedList } from '@/composables'
import { onReturn, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { reportLike } from '@/services/campaign'
import { messageTitle } from '@/services/handovers'
import { requireLoginAndPhone } from '@/store/gate'
import { MESSAGE_ACTIONS, type MessageAction } from './messageActions'
import { sorts, type Sort } from './sorts'

interface MessageFeedOptions {
  /** The lesson's id, and what the server calls its kind. */
  pkId: number | string
  type: string
  /** The lesson belongs to the branded programme, whose messages have a like endpoint of their own. */
  isProgrammeLesson?: boolean
}

export function useMessageFeed({ pkId, type, isProgrammeLesson }: MessageFeedOptions) {
  const source = isProgrammeLesson ? 2 : 1
  const sort = shallowRef<Sort>(sorts[0])
  /** The message whose author a moderator is about to block. */
  const messageToBlock = shallowRef<FeedMessage>()

  const list = usePagedList<FeedMessage, Sort['name']>({
    size: 20,
    key: ({ homeworkId }) => homeworkId,
    filter: () => sort.value.name,
    load: async ({ page, size, filter }) => {
      const response = await getUserLeaveMessage({ pkId, type, currentPage: page, pageSize: size, order: filter })
      const { userMessageList, homeworkAdmin } = requireData(response)
      // For teams, the server says once whether the user is a moderator. For gift packages, it says so in every row.
      return (userMessageList ?? []).map((row) => ({ ...row, homeworkAdmin: homeworkAdmin ?? row.homeworkAdmin }))
    },
  })
  // The user may have written a message or a comment on another page.
  onReturn(() => list.reload())

  const like = useAction(
    async (message: FeedMessage) => {
      if (!requireLoginAndPhone()) return
      if (message.messageUserIfBePraised) return toast('你已经点过赞了!')

      const { homeworkId, messageUserBePraisedCount = 0 } = message
      const isAccepted = await sendLike(homeworkId)
      if (isAccepted) {
        list.updateRow(homeworkId, {
          messageUserIfBePraised: 1,
          messageUserBePraisedCount: messageUserBePraisedCount + 1,
        })
      } else {
        // The server may have rejected the like because it has one already: from another phone, or from an earlier
        // request whose response was lost.
        await list.reload()
        if (list.error.value) return // The user has seen the error, and it remains unknown whether there is a like.
        const newRow = list.rows.value.find((row) => row.homeworkId === homeworkId)
        if (!newRow?.messageUserIfBePraised) return toast('点赞失败')
      }
      reportLike()
    },
    { lockKey: ({ homeworkId }) => homeworkId },
  )

  /** Resolves with something falsy if the server rejects the like. */
  async function sendLike(homeworkId: number) {
    try {
      return isProgrammeLesson
        ? await saveZarvicMessageLike({ messageId: homeworkId })
        : await praiseLesson({ pkId: Number(pkId), homeworkId })
    } catch (error) {
      if (!isRejection(error)) throw error
      return false
    }
  }

  const moderate = useAction(
    async (action: MessageAction, message: FeedMessage) => {
      const { homeworkId } = message
      if (action === 'block') {
        messageToBlock.value = message
        return
      }
      if (action === 'comment') {
        messageTitle.set('写点评')
        await push('pages/home/replyMessage/replyMessage', { homeworkId, zarvic: source, id: pkId, type })
        return
      }
      const { code, successText, change } = MESSAGE_ACTIONS[action]
      await getTeamHomeworkFunction({ source, homeworkId, type: code })
      toast(successText)
      list.updateRow(homeworkId, change)
      const isEveryRowHidden = list.rows.value.every(({ shield }) => shield)
      if (isEveryRowHidden) await list.reload()
    },
    { lockKey: (_, { homeworkId }) => homeworkId },
  )

  return {
    list,
    sort,
    changeSort(newSort: Sort) {
      sort.value = newSort
      void list.reload()
    },
    messageToBlock,
    like,
    moderate,
  }
}
