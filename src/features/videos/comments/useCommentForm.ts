import { computed, ref, shallowRef } from 'vue'
import { isHandledByApp, RESPONSE_CODE } from '@/apis/http'
import type { CommentTarget } from '@/components/writing/commentTargets'
import { useCommentSubmission } from '@/components/writing/useCommentSubmission'
import { useAction } from '@/composables'
import { toast } from '@/platform/feedback'
import { requireNotBlacklisted, tellUserIsBlacklisted } from '@/services/posts/blacklist'
import { truncateName } from '@/utils/truncate'
import type { PagerFeatures } from '../pager/features'
import type { VideoContentType } from '../video'
import { createReplyTarget, createVideoTarget } from './commentTargets'
import { isCommentGone, NEWEST_FIRST_OPTION, type Comments, type VideoComment } from './useComments'

export interface CommentedVideo {
  videoId: number
  contentType: VideoContentType
  /** Whether the response with the comments says if the user is blacklisted, or a separate request has to ask. */
  blacklistSource: PagerFeatures['blacklistSource']
}

/** Replies can be shorter. */
const MIN_COMMENT_LENGTH = 100
const MAX_COMMENT_LENGTH = 3000
const MAX_REPLY_LENGTH = 200

/**
 * Submits comments on a short video, and replies to its comments. Pass a comment to `openForm` to reply to it.
 * `commentBox` contains the props of `CommentBox`, which is the form.
 */
export function useCommentForm(
  { videoId, contentType, blacklistSource }: CommentedVideo,
  { listInfo, replies, sortBy, removeFromList }: Comments,
) {
  const isFormOpen = ref(false)
  /** The comment to which the user replies. `undefined` for a comment on the video itself. */
  const parentComment = shallowRef<VideoComment>()

  const videoTarget = createVideoTarget(videoId, contentType)
  function getTarget(): CommentTarget | undefined {
    if (!isFormOpen.value) return undefined
    return parentComment.value ? createReplyTarget(parentComment.value) : videoTarget
  }

  // The form stays open while it sends the text. So in these callbacks, `parentComment` still belongs to that text.
  const { submission, prefetchComments } = useCommentSubmission(getTarget, {
    validate(trimmedText) {
      const isReply = parentComment.value !== undefined
      if (isReply || trimmedText.length >= MIN_COMMENT_LENGTH) return undefined
      return `留言不能少于${MIN_COMMENT_LENGTH}字`
    },
    onRejected(rejection) {
      // The form itself shows which words are sensitive.
      if (rejection.code !== RESPONSE_CODE.SENSITIVE_WORDS) toast('提交失败')
      if (parentComment.value && isCommentGone(rejection)) removeFromList(parentComment.value)
    },
    onSuccess() {
      closeForm()
      toast('提交成功')
      if (parentComment.value) {
        void replies.refresh(parentComment.value)
      } else {
        // Shows the new comment at the top. Sorted by likes, it would be the last one.
        void sortBy(NEWEST_FIRST_OPTION)
      }
    },
  })

  /** Returns whether the user may comment. If not, they have been told why. */
  async function checkMayComment(): Promise<boolean> {
    if (blacklistSource === 'commentList') {
      const isBlacklisted = Boolean(listInfo.value.banned)
      if (isBlacklisted) await tellUserIsBlacklisted()
      return !isBlacklisted
    }
    try {
      return await requireNotBlacklisted() // Asks the server.
    } catch (error) {
      if (!isHandledByApp(error)) toast('暂时无法评论，请稍后重试')
      return false
    }
  }

  const openForm = useAction(async (commentToReplyTo?: VideoComment) => {
    if (!(await checkMayComment())) return
    parentComment.value = commentToReplyTo
    isFormOpen.value = true
    void prefetchComments() // If the response to the new comment is lost, these show whether it has arrived.
  })

  function closeForm() {
    isFormOpen.value = false
  }

  const commentBox = computed(() => {
    const comment = parentComment.value
    return {
      show: isFormOpen.value,
      submission,
      title: comment ? `回复 ${truncateName(comment.nickname)}` : `写评论（不少于${MIN_COMMENT_LENGTH}字）`,
      placeholder: '说点什么吧~',
      submitText: '发布',
      max: comment ? MAX_REPLY_LENGTH : MAX_COMMENT_LENGTH,
      showCount: true,
    }
  })
  return { commentBox, openForm, closeForm, submission }
}
