import { isRejection, RESPONSE_CODE, toastIfMessageUnreadable } from '@/apis/http'
import { getUserLeaveMessage, saveOrUpdateHomeworkStaging } from '@/apis/lessons'
import { createLessonCommentTarget } from '@/components/writing/commentTargets'
import { useCommentSubmission } from '@/components/writing/useCommentSubmission'
import { usePageTimeout } from '@/composables'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import { reportTask } from '@/services/campaign'
import { goBackOrHome } from '@/services/leavePage'
import { loadOwnHomework } from '@/services/posts/ownPosts'
import { TEXTS_PER_PAGE, type SubmittedText } from '@/services/posts/submittedTexts'
import { getUserId } from '@/store/session'
import { toList } from '@/utils/lists'
import { LEAVE_DELAY_MS, type MessageForm } from './messageForm'

interface Lesson {
  pkId?: string
  type: string
}

const MIN_LENGTH = 100
const SHORT_MIN_LENGTH = 15
const LEAVE_DELAY_AFTER_DRAFT_MS = 1000

/** Submits a user's message about a lesson, which the server also calls homework. */
export function useLessonMessage({ id: pkId, type: lessonType = '', types, teacher }: Query): MessageForm {
  const runLater = usePageTimeout()
  // Only the lessons of training camps have `types` in the route.
  const lesson: Lesson = { pkId, type: types ? 'zarvic' : lessonType }
  const isTeamLesson = lesson.type === 'team' || lesson.type === 'teamVideo'

  // Only courses have `teacher` in the route. Messages about the courses of teacher 1 are as long as those about other
  // lessons.
  const allowsShortMessage = Boolean(teacher) && Number(teacher) !== 1
  const minLength = allowsShortMessage ? SHORT_MIN_LENGTH : MIN_LENGTH

  // All messages but those about team lessons appear in the learning circle too.
  const extraFields = { postRight: isTeamLesson ? 0 : 1 }
  const loadOwnMessages = () => (isTeamLesson ? loadTeamMessages(lesson) : loadHomeworkPosts())
  const target = createLessonCommentTarget(lesson, extraFields, loadOwnMessages)

  const { submission, prefetchComments } = useCommentSubmission(() => target, {
    validate: (text) => (text.length < minLength ? `留言不能少于${minLength}字` : undefined),
    onRejected({ code }) {
      // The page itself shows which words aren't allowed.
      if (code !== RESPONSE_CODE.SENSITIVE_WORDS) toast('提交失败')
    },
    lockAfterSuccess: true, // The page stays open for a moment after that.
    onSuccess() {
      toast('提交成功')
      if (lessonType === 'video') void reportTask('videoLeaveMessage')
      runLater(LEAVE_DELAY_MS, goBackOrHome)
    },
    saveServerDraft: (content) => saveServerDraft(lesson, content),
    onDraftSaved,
  })
  const { text, serverDraft, saveDraft } = submission

  function onDraftSaved(savedText: string) {
    if (!savedText) return toast('草稿已清空')
    const hasChanged = () => text.value.trim() !== savedText
    toast(hasChanged() ? '草稿保存成功，之后写的内容还没有保存' : '草稿保存成功')
    runLater(LEAVE_DELAY_AFTER_DRAFT_MS, () => {
      if (!hasChanged()) goBackOrHome()
    })
  }

  // If the response to the new message is lost, the app compares the user's messages before and after. So this loads
  // the earlier ones, while the user already writes.
  void prefetchComments()

  return {
    submission,
    placeholder: `请输入内容（不能低于${minLength}字哦）`,
    // Saving an empty text makes sense if the server has a draft, because that deletes it.
    canSaveDraft: () => Boolean(text.value.trim() || serverDraft.data.value?.text),
    saveDraft: () => saveDraft(),
  }
}

async function saveServerDraft(lesson: Lesson, content: string) {
  try {
    await saveOrUpdateHomeworkStaging({ ...lesson, content })
  } catch (error) {
    toastIfMessageUnreadable(error)
    if (isRejection(error)) toast('保存失败')
    throw error
  }
}

async function loadHomeworkPosts(): Promise<SubmittedText[]> {
  const posts = await loadOwnHomework()
  return posts.map(({ postId, postContent }) => ({ id: postId, text: postContent, isOwn: true }))
}

async function loadTeamMessages(lesson: Lesson): Promise<SubmittedText[]> {
  const request = { ...lesson, currentPage: 1, pageSize: TEXTS_PER_PAGE, order: 'desc' }
  const response = await getUserLeaveMessage(request)
  return toList(response?.userMessageList).map(({ homeworkId, homeworkContent, messageUserId }) => ({
    id: homeworkId,
    text: homeworkContent,
    isOwn: String(messageUserId) === String(getUserId()),
  }))
}
