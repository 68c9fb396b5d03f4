import { isRejection, RESPONSE_CODE, toastIfMessageUnreadable } from '@/apis/http'
import { getUserLeaveMessage, saveOrUpdateHomeworkStaging } from '@/apis/lessons'
import { createLessonCommentTarget } from '@/components/writing/commentTargets'
import { useCommentSubmission } from '@/components/writing/useCommentSubmission'
import { usePageTimeout } from '@/composables'
import { PLATFORM_WRITER_ID } from '@/features/lessons/courseAccess'
import type { Query } from '@/navigation'
import { MESSAGE_READING_MS, toast } from '@/platform/feedback'
import { reportTask } from '@/services/campaign'
import { goBackOrHome } from '@/services/leavePage'
import { loadOwnHomework } from '@/services/posts/ownPosts'
import { TEXTS_PER_PAGE, type PublishedText } from '@/services/posts/publishedTexts'
import { getUserId } from '@/store/session'
import { toList } from '@/utils/lists'
import type { MessageForm } from './messageForm'

interface Lesson {
  pkId?: string
  type: string
}

const MIN_LENGTH = 100
const MIN_LENGTH_FOR_TEACHERS_COURSE = 15
const LEAVE_DELAY_AFTER_DRAFT_MS = 1000

/**
 * Submits a user's message about a lesson. The server calls such a message "homework", and the shared form of the app
 * calls it a comment.
 */
export function useLessonMessage({ id: pkId, type = '', types: campTypes, teacher }: Query): MessageForm {
  const runLater = usePageTimeout()
  // Only links for the lessons of training camps have `types`. The server calls the camps "zarvic".
  const lesson: Lesson = { pkId, type: campTypes ? 'zarvic' : type }
  const isTeamLesson = lesson.type === 'team' || lesson.type === 'teamVideo'

  // Only links for courses have `teacher`.
  const isTeachersCourse = Boolean(teacher) && Number(teacher) !== PLATFORM_WRITER_ID
  const minLength = isTeachersCourse ? MIN_LENGTH_FOR_TEACHERS_COURSE : MIN_LENGTH

  // With `postRight: 1`, the message also appears in the learning circle. Messages about team lessons don't.
  const extraFields = { postRight: isTeamLesson ? 0 : 1 }
  const loadLatestMessages = () => (isTeamLesson ? loadTeamMessages(lesson) : loadOwnMessages())
  const target = createLessonCommentTarget(lesson, extraFields, loadLatestMessages)

  const { submission, prefetchComments } = useCommentSubmission(() => target, {
    validate: (text) => (text.length < minLength ? `留言不能少于${minLength}字` : undefined),
    onRejected({ code }) {
      // If some words aren't allowed, the server's message says so, and the form marks them.
      if (code !== RESPONSE_CODE.SENSITIVE_WORDS) toast('提交失败')
    },
    lockAfterSuccess: true, // The page stays open for a moment, so that the user can read the toast.
    onSuccess() {
      toast('提交成功')
      if (lesson.type === 'video') void reportTask('videoLeaveMessage')
      runLater(MESSAGE_READING_MS, goBackOrHome)
    },
    saveServerDraft: (content) => saveServerDraft(lesson, content),
    onDraftSaved: (savedText) => leaveAfterDraft(savedText),
  })
  const { text, serverDraft, saveDraft, isLocked: isSubmitting } = submission

  /** Leaves the page after the server has saved a draft, unless the user goes on writing or submits the text. */
  function leaveAfterDraft(savedText: string) {
    if (!savedText) {
      toast('草稿已清空')
      return
    }
    const hasUnsavedText = () => text.value.trim() !== savedText
    toast(hasUnsavedText() ? '草稿保存成功，之后写的内容还没有保存' : '草稿保存成功')
    runLater(LEAVE_DELAY_AFTER_DRAFT_MS, () => {
      if (!hasUnsavedText() && !isSubmitting.value) goBackOrHome()
    })
  }

  // Loads the earlier messages while the user is writing. If the response to the new message is lost, a comparison with
  // them shows whether it has arrived.
  void prefetchComments()

  return {
    submission,
    placeholder: `请输入内容（不能低于${minLength}字哦）`,
    // Saving an empty text makes sense if the server has a draft, because that deletes it.
    canSaveDraft: () => Boolean(text.value.trim() || serverDraft.data.value?.text),
    saveDraft,
  }
}

async function saveServerDraft(lesson: Lesson, content: string) {
  try {
    await saveOrUpdateHomeworkStaging({ ...lesson, content })
  } catch (error) {
    toastIfMessageUnreadable(error)
    // This toast replaces any other message about the rejection.
    if (isRejection(error)) toast('保存失败')
    throw error
  }
}

/** Loads the user's latest messages that appear in the learning circle. */
async function loadOwnMessages(): Promise<PublishedText[]> {
  const posts = await loadOwnHomework()
  return posts.map(({ postId, postContent }) => ({ id: postId, text: postContent, isOwn: true }))
}

/** Loads the messages of all users about a team lesson. */
async function loadTeamMessages(lesson: Lesson): Promise<PublishedText[]> {
  const request = { ...lesson, currentPage: 1, pageSize: TEXTS_PER_PAGE, order: 'desc' }
  const response = await getUserLeaveMessage(request)
  return toList(response?.userMessageList).map(({ homeworkId, homeworkContent, messageUserId }) => ({
    id: homeworkId,
    text: homeworkContent,
    isOwn: String(messageUserId) === String(getUserId()),
  }))
}
