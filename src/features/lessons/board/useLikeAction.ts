import { isRejection } from '@/apis/http'
import { praiseLesson, saveZarvicMessageLike } from '@/apis/lessons'
import type { LessonMessage } from '@/apis/records/lessonMessages'
import { useAction, type PagedListState } from '@/composables'
import { toast } from '@/platform/feedback'
import { reportLike } from '@/services/campaign'
import { requireLoginAndPhone } from '@/store/gate'
import type { MessageBoardLesson } from './useMessageBoard'

/** Returns the action that likes a message about a lesson. Likes can't be taken back. */
export function useLikeAction(lesson: MessageBoardLesson, list: PagedListState<LessonMessage>) {
  async function like(message: LessonMessage) {
    if (!requireLoginAndPhone()) return
    if (message.messageUserIfBePraised) {
      toast('你已经点过赞了!')
      return
    }

    const { homeworkId, messageUserBePraisedCount = 0 } = message
    const isAccepted = await sendLike(lesson, homeworkId)
    if (!isAccepted) return handleRejectedLike(homeworkId)
    list.updateRow(homeworkId, {
      messageUserIfBePraised: 1,
      messageUserBePraisedCount: messageUserBePraisedCount + 1,
    })
    reportLike()
  }

  /**
   * The server rejects a second like. The user may have liked the message on another phone, or with an earlier request
   * whose response was lost. So this looks for the like before it reports a failure.
   */
  async function handleRejectedLike(homeworkId: number) {
    await list.reload()
    // If the list can't be loaded, the user has seen the error, and it remains unknown whether there is a like.
    if (list.error.value) return
    const message = list.rows.value.find((row) => row.homeworkId === homeworkId)
    if (message?.messageUserIfBePraised) reportLike()
    else toast('点赞失败')
  }

  // Users can like other messages while the server is still processing this like.
  return useAction(like, { getLockKey: ({ homeworkId }) => homeworkId })
}

/** Returns whether the server has accepted the like. */
async function sendLike({ pkId, isProgrammeLesson }: MessageBoardLesson, homeworkId: number): Promise<boolean> {
  try {
    const response = isProgrammeLesson
      ? await saveZarvicMessageLike({ messageId: homeworkId })
      : await praiseLesson({ pkId: Number(pkId), homeworkId })
    // An empty response means that the server hasn't saved the like.
    return Boolean(response)
  } catch (error) {
    if (isRejection(error)) return false
    throw error
  }
}
