import { FORUM } from '@/apis/records/circle'
import { computed, shallowRef } from 'vue'
import { newShortVideoReplyList, shortVideoCommentList } from '@/apis/circle'
import { isHandledByApp, requireData, RESPONSE_CODE } from '@/apis/http'
import {
  createPostCommentTarget,
  createLessonCommentTarget,
  throwIfCommentRejected,
  useCommentWriter,
  type CommentTarget,
} from '@/components/writing/useCommentWriter'
import { useAction } from '@/composables'
import { toast } from '@/platform/feedback'
import { requireNotBlacklisted } from '@/services/posts/blacklist'
import { WRITTEN_PAGE_SIZE } from '@/services/posts/writtenTexts'
import { userId } from '@/store/session'
import { toList } from '@/utils/lists'
import { truncateName } from '@/utils/truncate'
import type { PagerFeatures, VideoContentType } from '../video'
import { isCommentGone, NEWEST_FIRST, type Comment, type Comments } from './useComments'

const MIN_COMMENT_LENGTH = 100
const MAX_COMMENT_LENGTH = 3000
const MAX_REPLY_LENGTH = 200

export interface CommentedVideo {
  videoId: number
  contentType: VideoContentType
  blacklistSource: PagerFeatures['blacklistSource']
}

/**
 * Submits comments on a short video, and replies to its comments. `open` shows the text field, for a reply if a comment is
 * passed. `commentBox` contains the props of `CommentBox`.
 */
export function useCommentSubmission(video: CommentedVideo, comments: Comments) {
  /** Set while the text field is open. */
  const openForm = shallowRef<{ repliedComment?: Comment }>()
  const getRepliedComment = () => openForm.value?.repliedComment

  const videoTarget = createVideoTarget(video)
  function getTarget(): CommentTarget | undefined {
    if (!openForm.value) return undefined
    const repliedComment = getRepliedComment()
    return repliedComment ? createReplyTarget(repliedComment) : videoTarget
  }

  const { writer, prefetchWrittenTexts } = useCommentWriter(getTarget, {
    validate(text) {
      const isTooShort = !getRepliedComment() && text.length < MIN_COMMENT_LENGTH
      return isTooShort ? `留言不能少于${MIN_COMMENT_LENGTH}字` : undefined
    },
    onRejected(rejection) {
      const repliedComment = getRepliedComment()
      if (rejection.code !== RESPONSE_CODE.SENSITIVE_WORDS) toast('提交失败')
      if (repliedComment && isCommentGone(rejection)) comments.removeComment(repliedComment)
    },
    onSuccess() {
      const repliedComment = getRepliedComment()
      close()
      toast('提交成功')
      if (repliedComment) void comments.refreshReplies(repliedComment)
      // Sorted by likes, the new comment would be the last one.
      else void comments.sortBy(NEWEST_FIRST)
    },
  })

  /** Returns whether the user may comment. If not, they have been told why. */
  async function requirePermission(): Promise<boolean> {
    if (video.blacklistSource === 'commentList') {
      const isBlacklisted = comments.latestResponse.value.banned
      return !isBlacklisted || requireNotBlacklisted(true)
    }
    try {
      return await requireNotBlacklisted()
    } catch (error) {
      if (!isHandledByApp(error)) toast('暂时无法评论，请稍后重试')
      return false
    }
  }

  const open = useAction(async (repliedComment?: Comment) => {
    if (!(await requirePermission())) return
    openForm.value = { repliedComment }
    void prefetchWrittenTexts()
  })

  function close() {
    openForm.value = undefined
  }

  const commentBox = computed(() => {
    const repliedComment = getRepliedComment()
    return {
      show: Boolean(openForm.value),
      writer,
      title: repliedComment
        ? `回复 ${truncateName(repliedComment.nickname)}`
        : `写评论（不少于${MIN_COMMENT_LENGTH}字）`,
      placeholder: '说点什么吧~',
      submitText: '发布',
      max: repliedComment ? MAX_REPLY_LENGTH : MAX_COMMENT_LENGTH,
      showCount: true,
    }
  })
  return { commentBox, open, close, writer }
}

function createVideoTarget({ videoId, contentType }: CommentedVideo): CommentTarget {
  const target = createLessonCommentTarget(
    { pkId: videoId, type: contentType },
    { postRight: 1, shortVideoHomework: 1 },
    async () => {
      const response = await shortVideoCommentList({
        videoId,
        sortType: NEWEST_FIRST.sortType,
        pageNumber: 1,
        pageSize: WRITTEN_PAGE_SIZE,
      })
      return toList(response?.shortVideoCommentList).map((comment) => ({
        id: comment.commentId,
        text: comment.content,
        isOwn: String(comment.userId) === String(userId()),
      }))
    },
  )
  return {
    ...target,
    async send(text, signal, draftId) {
      const response = await target.send(text, signal, draftId)
      return requireData(throwIfCommentRejected(response))
    },
  }
}

const createReplyTarget = ({ commentId }: Comment): CommentTarget => ({
  ...createPostCommentTarget({ postId: commentId, forumId: FORUM.HOMEWORK }),
  async loadWrittenTexts() {
    const replies = toList(await newShortVideoReplyList({ commentId }))
    return replies.map(({ replyId, replyContent, selfIdentity }) => ({
      id: replyId,
      text: replyContent,
      isOwn: selfIdentity,
    }))
  },
})
