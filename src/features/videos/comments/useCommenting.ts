import { computed, shallowRef } from 'vue'
import { newShortVideoReplyList, shortVideoCommentList } from '@/apis/circle'
import { RequestError, required, RESPONSE_CODE } from '@/apis/http'
import {
  commentPlace,
  lessonPlace,
  passWords,
  useCommentWriter,
  type WritingPlace,
} from '@/components/writing/useCommentWriter'
import { useAction } from '@/habits'
import { toast } from '@/platform/feedback'
import { passBlacklist } from '@/services/posts/blacklist'
import { FORUM } from '@/services/posts/post'
import { WRITTEN_PAGE } from '@/services/posts/written'
import { userId } from '@/store/session'
import { listOf } from '@/utils/lists'
import { shortName } from '@/utils/shorten'
import type { Manner, VideoWord } from '../video'
import { isGone, NEWEST, type Comment, type Comments } from './useComments'

const SHORTEST_COMMENT = 100

export interface Place {
  videoId: number
  word: VideoWord
  barredBy: Manner['barredBy']
}

/** What is written under a video: a comment on it, or with `to` a reply to a comment. `CommentBox` draws it. */
export function useCommenting({ videoId, word: type, barredBy }: Place, comments: Comments) {
  const target = shallowRef<{ to?: Comment }>()
  const answered = () => target.value?.to

  const lesson = lessonPlace({ pkId: videoId, type }, { postRight: 1, shortVideoHomework: 1 }, async () => {
    const found = await shortVideoCommentList({
      videoId,
      sortType: NEWEST.sortType,
      pageNumber: 1,
      pageSize: WRITTEN_PAGE,
    })
    return listOf(found?.shortVideoCommentList).map(({ commentId: id, content: text, userId: author }) => ({
      id,
      text,
      mine: String(author) === String(userId()),
    }))
  })
  const underVideo: WritingPlace = {
    ...lesson,
    send: async (...words) => required(passWords(await lesson.send(...words))),
  }
  const replyTo = ({ commentId }: Comment): WritingPlace => ({
    ...commentPlace({ postId: commentId, forumId: FORUM.HOMEWORK }),
    async written() {
      const replies = listOf(await newShortVideoReplyList({ commentId }))
      return replies.map(({ replyId: id, replyContent: text, selfIdentity: mine }) => ({ id, text, mine }))
    },
  })
  function place() {
    const to = answered()
    return to ? replyTo(to) : target.value && underVideo
  }

  const { writer, look } = useCommentWriter(place, {
    hindrance: (text) =>
      !answered() && text.length < SHORTEST_COMMENT ? `留言不能少于${SHORTEST_COMMENT}字` : undefined,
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
    void look()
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
