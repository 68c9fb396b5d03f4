import { computed, shallowRef } from 'vue'
import { getPostCommentDraft, newShortVideoReplyList, postComment, shortVideoCommentList } from '@/apis/circle'
import { RequestError, required, RESPONSE_CODE } from '@/apis/http'
import { selectHomeworkStaging, submitLesson } from '@/apis/study'
import { earlyRows, newAmong, useAction, useWriter } from '@/habits'
import { toast } from '@/platform/feedback'
import { passBlacklist } from '@/services/posts/blacklist'
import { FORUM } from '@/services/posts/post'
import { userId } from '@/store/session'
import { shortName } from '@/utils/shorten'
import type { Manner, VideoWord } from '../video'
import { isGone, NEWEST, type Comment, type Comments } from './useComments'

const SHORTEST_COMMENT = 100

export interface Place {
  videoId: number
  word: VideoWord
  barredBy: Manner['barredBy']
}

interface Row {
  id: number
  text?: string
}

/** What is written under a video: a comment on it, or with `to` a reply to a comment. `CommentBox` draws it. */
export function useCommenting({ videoId, word: type, barredBy }: Place, comments: Comments) {
  const target = shallowRef<{ to?: Comment }>()
  const answered = () => target.value?.to
  /** The server's draft of a reply has a number that goes back with it. */
  let draftId: number | undefined

  async function staged() {
    const to = answered()
    draftId = undefined
    if (!to) {
      const found = await selectHomeworkStaging({ pkId: videoId, type })
      return { text: found?.homeworkContent, words: found?.sensitiveWord }
    }
    const found = await getPostCommentDraft({ postId: to.commentId })
    if (answered() === to) draftId = found?.commentId
    return { text: found?.content, words: found?.sensitiveWord }
  }

  /** What the member has written in the same place. */
  async function written(): Promise<Row[]> {
    const to = answered()
    if (to) {
      const replies = (await newShortVideoReplyList({ commentId: to.commentId })) ?? []
      return replies
        .filter(({ selfIdentity }) => selfIdentity)
        .map(({ replyId: id, replyContent: text }) => ({ id, text }))
    }
    const found = await shortVideoCommentList({ videoId, sortType: NEWEST.sortType, pageNumber: 1, pageSize: 30 })
    return (found?.shortVideoCommentList ?? [])
      .filter((comment) => comment.userId === userId())
      .map(({ commentId: id, content: text }) => ({ id, text }))
  }
  const earlier = earlyRows(written)

  async function send(content: string, signal: AbortSignal) {
    const to = answered()
    if (to) {
      const ids = { postId: to.commentId, commentId: draftId ?? '', forumId: FORUM.HOMEWORK }
      return postComment({ ...ids, content, compatibility: 1 }, { signal })
    }
    const lesson = { pkId: videoId, type, postRight: 1, shortVideoHomework: 1 }
    return required(await submitLesson({ ...lesson, content }, { signal }))
  }

  const writer = useWriter({
    about() {
      const to = answered()
      return target.value && (to ? `comment:${to.commentId}` : `message:${type}:${videoId}`)
    },
    staged,
    hindrance: (text) =>
      !answered() && text.length < SHORTEST_COMMENT ? `留言不能少于${SHORTEST_COMMENT}字` : undefined,
    ...newAmong({
      shown: earlier.shown,
      fetch: written,
      key: ({ id }) => id,
      is: ({ text }, sent: string) => text?.trim() === sent,
    }),
    send,
    refused(refusal) {
      const to = answered()
      if (refusal.code !== RESPONSE_CODE.REFUSED_WORDS) toast('提交失败')
      if (to && isGone(refusal)) comments.hide(to)
    },
    done() {
      const to = answered()
      close()
      toast('提交成功')
      // By likes a new comment would come last.
      void (to ? comments.refreshReplies(to) : comments.sortBy(NEWEST))
    },
  })

  async function mayWrite(): Promise<boolean> {
    if (barredBy === 'list') return !comments.about.value.banned || passBlacklist(true)
    try {
      return await passBlacklist()
    } catch (error) {
      if (!(error instanceof RequestError && error.handled)) toast('暂时无法评论，请稍后重试')
      return false
    }
  }
  const open = useAction(async (to?: Comment) => {
    if (!(await mayWrite())) return
    target.value = { to }
    void earlier.look()
  })
  const close = () => {
    target.value = undefined
  }

  /** For `<CommentBox v-bind="sheet" @close="close" />`. */
  const sheet = computed(() => {
    const to = answered()
    return {
      show: Boolean(target.value),
      writer,
      title: to ? `回复 ${shortName(to.nickname)}` : `写评论（不少于${SHORTEST_COMMENT}字）`,
      placeholder: '说点什么吧~',
      verb: '发布',
      max: to ? 200 : 3000,
      counted: true,
    }
  })
  return { sheet, open, close, writer }
}
