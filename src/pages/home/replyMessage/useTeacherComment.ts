import { getTeamHomeworkFunction as moderateMessage, getUserLeaveMessage } from '@/apis/lessons'
import { usePageTimeout, useTextSubmission } from '@/composables'
import type { Query } from '@/navigation'
import { MESSAGE_READING_MS, toast } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import { isSameText } from '@/utils/text'
import type { MessageForm } from './messageForm'

/**
 * Moderators can comment on a message, feature it or hide it, all with the same request. This is its `type` for a
 * comment.
 */
const COMMENT_ACTION = 1
/** The `source` of a message is 2 if it is about a lesson of the class programme, and 1 for all other lessons. */
const DEFAULT_SOURCE = 1
const MAX_SEARCHED_MESSAGES = 100

/** Submits a moderator's comment on a user's message about a lesson. Each message has at most one comment. */
export function useTeacherComment(query: Query): MessageForm {
  // In links, a message is called "homework", and its source "zarvic".
  const { homeworkId: messageId, zarvic: messageSource, id: lessonId, type: lessonType } = query
  const runLater = usePageTimeout()

  async function wasReceived(comment: string): Promise<boolean | 'unknown'> {
    // Without the lesson, the app can't look for the message.
    if (!lessonId) return 'unknown'
    const page = { currentPage: 1, pageSize: MAX_SEARCHED_MESSAGES, order: 'desc' }
    const response = await getUserLeaveMessage({ pkId: lessonId, type: lessonType, ...page })
    const message = response?.userMessageList?.find((row) => String(row.homeworkId) === messageId)
    // The message may be too old to be on the first page.
    if (!message) return 'unknown'
    return isSameText(message.teacherContent, comment)
  }

  const submission = useTextSubmission({
    getDraftKey: () => `remark:${messageId}`, // For the draft on the phone.
    validate: (text) => (text ? undefined : '点评内容不能为空'),
    send(content, signal) {
      const source = Number(messageSource) || DEFAULT_SOURCE
      return moderateMessage({ type: COMMENT_ACTION, homeworkId: messageId, content, source }, { signal })
    },
    lostResponseCheck: { wasReceived },
    isIdempotent: true, // The server replaces the earlier comment on the message.
    lockAfterSuccess: true, // The page stays open for a moment, so that the user can read the toast.
    onSuccess() {
      toast('提交成功')
      runLater(MESSAGE_READING_MS, goBackOrHome)
    },
  })

  return {
    submission,
    placeholder: '请输入评论内容',
    canSaveDraft: () => submission.text.value.trim() !== '',
    // The server stores only drafts of users' messages, not of comments. The button tells the moderator so.
    saveDraft: () => toast('点评不支持保存草稿'),
  }
}
