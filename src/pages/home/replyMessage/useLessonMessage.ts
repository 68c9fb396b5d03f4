import { isRejection, RESPONSE_CODE } from '@/apis/http'
import { loadMessages, saveOrUpdateHomeworkStaging } from '@/apis/lessons'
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
 * Submits a user's message about a lesson. The server calls such a message "homework". The app's shared functions call
 * it a comment.
 */
export function useLessonMessage(query: Query): MessageForm {
  const runLater = usePageTimeout()
  const lesson = getLesson(query)
  const minLength = getMinLength(query)
  const messageTarget = createMessageTarget(lesson)

  const { submission, prefetchComments: prefetchMessages } = useCommentSubmission(() => messageTarget, {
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
    saveServerDraft: (content) => storeDraftOnServer(lesson, content),
    onDraftSaved: leaveAfterDraft,
  })
  const { text, serverDraft, saveDraft, isLocked: isSubmitting } = submission
  // If the response to the new message is lost, a comparison with the earlier ones shows whether it has arrived. So
  // these are loaded while the user is writing.
  void prefetchMessages()

  /** Leaves the page after the server has saved a draft, unless the user goes on writing or submits the text. */
  function leaveAfterDraft(savedText: string): void {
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

  return {
    submission,
    placeholder: `请输入内容（不能低于${minLength}字哦）`,
    // Saving an empty text makes sense if the server has a draft, because that deletes it.
    canSaveDraft: () => Boolean(text.value.trim() || serverDraft.data.value?.text),
    saveDraft,
  }
}

function getLesson({ id: pkId, type = '', types: campTypes }: Query): Lesson {
  // Only links for the lessons of training camps have `types`. The server calls the camps "zarvic".
  return { pkId, type: campTypes ? 'zarvic' : type }
}

function getMinLength({ teacher }: Query): number {
  // Only links for courses have `teacher`.
  const isTeachersCourse = Boolean(teacher) && Number(teacher) !== PLATFORM_WRITER_ID
  return isTeachersCourse ? MIN_LENGTH_FOR_TEACHERS_COURSE : MIN_LENGTH
}

/** Messages also appear in the learning circle, except those about team lessons. */
function createMessageTarget(lesson: Lesson) {
  const isTeamLesson = lesson.type === 'team' || lesson.type === 'teamVideo'
  return isTeamLesson
    ? createLessonCommentTarget(lesson, { postRight: 0 }, () => loadTeamMessages(lesson))
    : createLessonCommentTarget(lesson, { postRight: 1 }, loadOwnMessages)
}

async function storeDraftOnServer(lesson: Lesson, content: string) {
  try {
    await saveOrUpdateHomeworkStaging({ ...lesson, content })
  } catch (error) {
    if (isRejection(error)) {
      toast('保存失败') // Replaces the server's message.
      error.needsNoMessage = true // The form must not replace this toast in turn.
    }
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
  const response = await loadMessages(request)
  return toList(response?.userMessageList).map(({ homeworkId, homeworkContent, messageUserId }) => ({
    id: homeworkId,
    text: homeworkContent,
    isOwn: String(messageUserId) === String(getUserId()),
  }))
}
