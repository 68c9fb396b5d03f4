import { computed, shallowRef } from 'vue'
import { isHandledByApp, RESPONSE_CODE } from '@/apis/http'
import type { CommentTarget } from '@/components/writing/commentTargets'
import { useCommentSubmission } from '@/components/writing/useCommentSubmission'
import { useAction } from '@/composables'
import { toast } from '@/platform/feedback'
import { requireNotBlacklisted } from '@/services/posts/blacklist'
import { truncateName } from '@/utils/truncate'
import { createReplyTarget, createVideoTarget, type CommentedVideo } from './commentTargets'
import { isCommentGone, NEWEST_FIRST, type Comment, type Comments } from './useComments'

const MIN_COMMENT_LENGTH = 100
const MAX_COMMENT_LENGTH = 3000
const MAX_REPLY_LENGTH = 200

/**
 * Submits comments on a short video, and replies to its comments. Pass a comment to `openForm` to reply to it. `commentBox`
 * contains the props of `CommentBox`, which is the form.
 */
export function useCommentForm(video: CommentedVideo, comments: Comments) {
  /** Set while the form is open. */
  const form = shallowRef<{ repliedComment?: Comment }>()
  const getRepliedComment = () => form.value?.repliedComment

  const videoTarget = createVideoTarget(video)
  function getTarget(): CommentTarget | undefined {
    if (!form.value) return undefined
    const repliedComment = getRepliedComment()
    return repliedComment ? createReplyTarget(repliedComment) : videoTarget
  }

  const { submission, prefetchComments } = useCommentSubmission(getTarget, {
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
      closeForm()
      toast('提交成功')
      if (repliedComment) void comments.replies.refresh(repliedComment)
      // If the list were sorted by likes, the new comment would be the last one.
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

  const openForm = useAction(async (repliedComment?: Comment) => {
    if (!(await requirePermission())) return
    form.value = { repliedComment }
    void prefetchComments()
  })

  function closeForm() {
    form.value = undefined
  }

  const commentBox = computed(() => {
    const repliedComment = getRepliedComment()
    return {
      show: Boolean(form.value),
      submission,
      title: repliedComment
        ? `回复 ${truncateName(repliedComment.nickname)}`
        : `写评论（不少于${MIN_COMMENT_LENGTH}字）`,
      placeholder: '说点什么吧~',
      submitText: '发布',
      max: repliedComment ? MAX_REPLY_LENGTH : MAX_COMMENT_LENGTH,
      showCount: true,
    }
  })
  return { commentBox, openForm, closeForm, submission }
}
