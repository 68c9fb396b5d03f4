import { moderateMessage, loadMessages } from '@/apis/lessons'
import { MESSAGE_SOURCE, MODERATION_TYPE } from '@/apis/records/lessonMessages'
import { usePageTimeout, useTextSubmission } from '@/composables'
import type { Query } from '@/navigation'
import { MESSAGE_READING_MS, toast } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import { isSameText } from '@/utils/text'
import type { MessageForm } from './messageForm'

/** How many messages are searched for the comment after a lost response. */
const MAX_SEARCHED_MESSAGES = 100

/**
 * Submits a moderator's comment on a user's message about a lesson. Each message has at most one comment. The server
 * calls the message "homework", and the moderator a "teacher".
 */
export function useModeratorComment(query: Query): MessageForm {
  // Links call the source of the message "zarvic", and may leave it out.
  const { homeworkId: messageId, zarvic: messageSource, id: lessonId, type: lessonType } = query
  const runLater = usePageTimeout()

  async function wasReceived(comment: string): Promise<boolean | 'unknown'> {
    // Without the lesson, the app can't look for the message.
    if (!lessonId) return 'unknown'
    const response = await loadMessages({
      pkId: lessonId,
      type: lessonType,
      currentPage: 1,
      pageSize: MAX_SEARCHED_MESSAGES,
      order: 'desc',
    })
    const message = response?.userMessageList?.find(({ homeworkId }) => String(homeworkId) === messageId)
    // The message may be too old to be on the first page.
    if (!message) return 'unknown'
    return isSameText(message.teacherContent, comment)
  }

  const submission = useTextSubmission({
    getDraftKey: () => `remark:${messageId}`, // The draft is only stored on the phone.
    validate: (text) => (text ? undefined : '点评内容不能为空'),
    send(content, signal) {
      const source = Number(messageSource) || MESSAGE_SOURCE.LESSON
      return moderateMessage({ type: MODERATION_TYPE.COMMENT, homeworkId: messageId, content, source }, { signal })
    },
    // Saves the moderator from a second attempt if only the response was lost.
    lostResponseCheck: { wasReceived },
    isSafeToResend: true, // The server replaces the earlier comment on the message.
    lockAfterSuccess: true, // The page stays open for a moment, so that the user can read the toast.
    onSuccess() {
      toast('提交成功')
      runLater(MESSAGE_READING_MS, goBackOrHome)
    },
  })

  return {
    submission,
    placeholder: '请输入评论内容',
    // The server stores no drafts of comments, only those of users' messages. The button for drafts can still be
    // pressed, but only tells the moderator so.
    canSaveDraft: () => submission.text.value.trim() !== '',
    saveDraft: () => toast('点评不支持保存草稿'),
  }
}
