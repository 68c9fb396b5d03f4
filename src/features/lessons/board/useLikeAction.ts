import { praiseLesson, saveZarvicMessageLike } from '@/apis/lessons'
import type { LessonMessage } from '@/apis/records/lessonMessages'
import { useAction, type PagedListState } from '@/composables'
import { toast } from '@/platform/feedback'
import { reportLike as reportLikeToCampaign } from '@/services/campaign'
import { requireLoginAndPhoneNumber } from '@/store/gate'
import { wasAccepted } from '../wasAccepted'
import type { MessageBoardLesson } from './messageBoardLesson'

/** Returns the action that likes a message about a lesson. Likes can't be taken back. */
export function useLikeAction(lesson: MessageBoardLesson, list: PagedListState<LessonMessage>) {
  async function like(message: LessonMessage) {
    if (!requireLoginAndPhoneNumber()) return
    if (message.messageUserIfBePraised) {
      toast('你已经点过赞了!')
      return
    }

    const { homeworkId, messageUserBePraisedCount = 0 } = message
    const isAccepted = await wasAccepted(sendLike(lesson, homeworkId))
    if (!isAccepted) {
      await handleRejectedLike(homeworkId)
      return
    }
    list.updateRow(homeworkId, {
      messageUserIfBePraised: true,
      messageUserBePraisedCount: messageUserBePraisedCount + 1,
    })
    reportLikeToCampaign()
  }

  /**
   * Looks for the like before it reports a failure, because the server rejects a second like. The user may have liked
   * the message on another phone, or with an earlier request whose response was lost.
   */
  async function handleRejectedLike(homeworkId: number) {
    await list.reload() // Loads all pages that are on screen, so the message is among them.
    // If the list can't be loaded, the user has seen the error, and it remains unknown whether there is a like.
    if (list.error.value) return
    const message = list.rows.value.find((row) => row.homeworkId === homeworkId)
    if (message?.messageUserIfBePraised) reportLikeToCampaign()
    else toast('点赞失败')
  }

  // Users can like other messages while the server is still processing this like.
  return useAction(like, { getLockKey: ({ homeworkId }) => homeworkId })
}

const sendLike = ({ pkId, isProgrammeLesson }: MessageBoardLesson, homeworkId: number) =>
  isProgrammeLesson
    ? saveZarvicMessageLike({ messageId: homeworkId })
    : praiseLesson({ pkId: Number(pkId), homeworkId })
