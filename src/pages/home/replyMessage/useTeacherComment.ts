import { getTeamHomeworkFunction, getUserLeaveMessage } from '@/apis/lessons'
import { usePageTimeout, useTextSubmission } from '@/composables'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import { isSameText } from '@/utils/text'
import { LEAVE_DELAY_MS, type MessageForm } from './messageForm'

/** The `type` in the request that lets a moderator comment on a message, feature it or hide it. */
const COMMENT_ACTION = 1
/** The `source` of messages about all lessons except those of the class programme. */
const ORDINARY_LESSON = 1
const MAX_SEARCHED_MESSAGES = 100

/** Submits a moderator's comment on a user's message about a lesson. Each message has at most one comment. */
export function useTeacherComment({ homeworkId, zarvic: source, id: pkId, type }: Query): MessageForm {
  const runLater = usePageTimeout()

  async function wasReceived(comment: string): Promise<boolean | 'unknown'> {
    if (!pkId) return 'unknown'
    const request = { pkId, type, currentPage: 1, pageSize: MAX_SEARCHED_MESSAGES, order: 'desc' }
    const response = await getUserLeaveMessage(request)
    const message = response?.userMessageList?.find((row) => String(row.homeworkId) === homeworkId)
    // Older messages aren't on the first page.
    if (!message) return 'unknown'
    return isSameText(message.teacherContent, comment)
  }

  const submission = useTextSubmission({
    getDraftKey: () => `remark:${homeworkId}`,
    validate: (text) => (text ? undefined : '点评内容不能为空'),
    send: (content, signal) =>
      getTeamHomeworkFunction(
        { type: COMMENT_ACTION, homeworkId, content, source: Number(source) || ORDINARY_LESSON },
        { signal },
      ),
    lostResponseCheck: { wasReceived },
    isIdempotent: true, // The server replaces the earlier comment on the message.
    lockAfterSuccess: true, // The page stays open for a moment after that.
    onSuccess() {
      toast('提交成功')
      runLater(LEAVE_DELAY_MS, goBackOrHome)
    },
  })

  return {
    submission,
    placeholder: '请输入评论内容',
    canSaveDraft: () => submission.text.value.trim() !== '',
    // The server stores drafts of users' messages only.
    saveDraft: () => toast('点评不支持保存草稿'),
  }
}
