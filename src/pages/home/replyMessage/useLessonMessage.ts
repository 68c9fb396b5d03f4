import { isRejection, RESPONSE_CODE, toastIfMessageEmpty } from '@/apis/http'
import { getUserLeaveMessage, saveOrUpdateHomeworkStaging } from '@/apis/study'
import { createLessonCommentTarget, useCommentWriter } from '@/components/writing/useCommentWriter'
import { usePageTimeout } from '@/composables'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import { reportTask } from '@/services/campaign'
import { goBackOrHome } from '@/services/leavePage'
import { loadOwnHomework } from '@/services/posts/ownPosts'
import { WRITTEN_PAGE_SIZE, type WrittenText } from '@/services/posts/writtenTexts'
import { userId } from '@/store/session'
import { toList } from '@/utils/lists'

/** Messages about these lessons don't become posts of the learning circle. */
const TEAM_TYPES = ['team', 'teamVideo']

const MIN_LENGTH = 100
/** For courses of teachers. */
const MIN_LENGTH_FOR_TEACHERS = 15

/** Submits a user's message about a lesson. The server stores a draft of it. */
export function useLessonMessage({ id: pkId, type: lessonType = '', types, teacher }: Query) {
  const runLater = usePageTimeout()
  // `types` is only set for lessons of training camps.
  const lesson = { pkId, type: types ? 'zarvic' : lessonType }
  const isTeamLesson = TEAM_TYPES.includes(lesson.type)
  const isTeacherCourse = Boolean(teacher) && Number(teacher) !== 1
  const minLength = isTeacherCourse ? MIN_LENGTH_FOR_TEACHERS : MIN_LENGTH

  const target = createLessonCommentTarget(lesson, { postRight: isTeamLesson ? 0 : 1 }, () =>
    isTeamLesson ? loadTeamMessages(lesson) : loadOwnMessages(),
  )
  const { writer, prefetchWrittenTexts } = useCommentWriter(() => target, {
    validate: (text) => (text.length < minLength ? `留言不能少于${minLength}字` : undefined),
    onRejected({ code }) {
      // The page itself shows which words aren't allowed.
      if (code !== RESPONSE_CODE.SENSITIVE_WORDS) toast('提交失败')
    },
    lockAfterSuccess: true,
    onSuccess() {
      toast('提交成功')
      if (lessonType === 'video') reportTask('videoLeaveMessage')
      runLater(1500, goBackOrHome)
    },
    async saveServerDraft(content) {
      try {
        await saveOrUpdateHomeworkStaging({ ...lesson, content })
      } catch (error) {
        toastIfMessageEmpty(error)
        if (isRejection(error)) toast('保存失败')
        throw error
      }
    },
    onDraftSaved(savedText) {
      if (!savedText) return toast('草稿已清空')
      const hasChanged = () => writer.text.value.trim() !== savedText
      toast(hasChanged() ? '草稿保存成功，之后写的内容还没有保存' : '草稿保存成功')
      runLater(1000, () => {
        if (!hasChanged()) goBackOrHome()
      })
    },
  })
  void prefetchWrittenTexts()

  const { text, serverDraft, saveDraft } = writer
  return {
    writer,
    placeholder: `请输入内容（不能低于${minLength}字哦）`,
    /** An empty text can be saved too, if there is a draft. That deletes the draft. */
    canSaveDraft: () => Boolean(text.value.trim() || serverDraft.data.value?.text),
    saveDraft: () => saveDraft(),
  }
}

async function loadOwnMessages(): Promise<WrittenText[]> {
  const posts = await loadOwnHomework()
  return posts.map(({ postId, postContent }) => ({ id: postId, text: postContent, isOwn: true }))
}

async function loadTeamMessages(lesson: { pkId?: string; type: string }): Promise<WrittenText[]> {
  const request = { ...lesson, currentPage: 1, pageSize: WRITTEN_PAGE_SIZE, order: 'desc' }
  const response = await getUserLeaveMessage(request)
  return toList(response?.userMessageList).map(({ homeworkId, homeworkContent, messageUserId }) => ({
    id: homeworkId,
    text: homeworkContent,
    isOwn: String(messageUserId) === String(userId()),
  }))
}
