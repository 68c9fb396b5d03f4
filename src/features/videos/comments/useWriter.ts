import { ref, shallowRef, watch } from 'vue'
import { getPostCommentDraft, postComment } from '@/apis/circle'
import { RequestError } from '@/apis/http'
import { writeHomeworkBlacklistCheck } from '@/apis/member'
import type { CircleDraft } from '@/apis/records/circle'
import { selectHomeworkStaging, submitLesson } from '@/apis/study'
import { useAction } from '@/habits'
import { dialog, toast } from '@/platform/feedback'
import { FORUM } from '@/services/posts/post'
import type { Manner, VideoWord } from '../video'
import { isGone, type Comment, type Comments } from './useComments'

const SHORTEST_COMMENT = 100
const REFUSED_WORDS = 370042

/** One opening of the text box: for a comment on the video, or for a reply to a comment. */
interface Box {
  to?: Comment
  longest: number
  /** The member has typed in it. */
  touched?: boolean
  draftId?: number
}

export interface Place {
  videoId: number
  word: VideoWord
  barredBy: Manner['barredBy']
}

/** Writing under a video. The text stays in its box until the server has taken it, or the member leaves the box. */
export function useWriter({ videoId: pkId, word: type, barredBy }: Place, comments: Comments) {
  const box = shallowRef<Box>()
  const text = ref('')
  const refused = shallowRef<{ text: string; words?: string[] | null }>()
  watch(
    text,
    () => {
      if (box.value) box.value.touched = true
    },
    { flush: 'sync' },
  )

  async function mayWrite(): Promise<boolean> {
    const { banned } = comments.about.value
    try {
      if (!(barredBy === 'list' ? banned : await writeHomeworkBlacklistCheck())) return true
    } catch (error) {
      if (!(error instanceof RequestError && error.handled)) toast('暂时无法评论，请稍后重试')
      return false
    }
    await dialog({
      title: '温馨提示',
      text: '您已被管理员拉黑, 无法进行留言, 如需申诉请联系助教或客服',
      confirmText: '知道了',
    })
    return false
  }

  async function draftOf({ to }: Box): Promise<CircleDraft | null> {
    if (to) return getPostCommentDraft({ postId: to.commentId })
    const staged = await selectHomeworkStaging({ pkId, type })
    return staged && { content: staged.homeworkContent, sensitiveWord: staged.sensitiveWord }
  }

  /** What the server kept comes into its own box only, and never over what was typed meanwhile. */
  async function showDraft(mine: Box) {
    mine.touched = false
    const draft = await draftOf(mine).catch(() => null)
    mine.draftId = draft?.commentId
    if (!draft?.content || box.value !== mine || mine.touched) return
    text.value ||= draft.content
    if (draft.sensitiveWord?.length) refused.value = { text: text.value, words: draft.sensitiveWord }
  }

  async function post({ to, draftId }: Box, content: string) {
    if (to) {
      await postComment({
        postId: to.commentId,
        content,
        forumId: FORUM.HOMEWORK,
        commentId: draftId ?? '',
        compatibility: 1,
      })
      void comments.refreshReplies(to)
    } else {
      const taken = await submitLesson({ pkId, type, content, postRight: 1, shortVideoHomework: 1 })
      if (!taken) throw new RequestError('提交失败')
      void comments.list.reload({ toTop: true })
    }
  }

  /** Closes the box; with `only`, unless another one has been opened since. */
  function close(only = box.value) {
    if (box.value === only) box.value = undefined
  }

  return {
    box,
    text,
    refused,
    close,
    open: useAction(async (to?: Comment) => {
      if (!(await mayWrite())) return
      text.value = ''
      refused.value = undefined
      box.value = { to, longest: to ? 200 : 3000 }
      void showDraft(box.value)
    }),
    send: useAction(async () => {
      const mine = box.value
      const content = text.value.trim()
      if (!mine || !content) return
      if (!mine.to && content.length < SHORTEST_COMMENT) return toast('留言不能少于100字')
      try {
        await post(mine, content)
        toast('提交成功')
        close(mine)
      } catch (error) {
        if (!(error instanceof RequestError) || error.handled) throw error
        toast(error.code === REFUSED_WORDS ? error.msg : '提交失败')
        if (error.code === REFUSED_WORDS) void showDraft(mine)
        if (mine.to && isGone(error)) {
          comments.hide(mine.to)
          close(mine)
        }
      }
    }),
  }
}
export type Writer = ReturnType<typeof useWriter>
