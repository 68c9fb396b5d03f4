import { computed, shallowRef } from 'vue'
import { isHandledByApp, RESPONSE_CODE } from '@/apis/http'
import type { CommentTarget } from '@/components/writing/commentTargets'
import { useCommentSubmission } from '@/components/writing/useCommentSubmission'
import { useAction } from '@/composables'
import { toast } from '@/platform/feedback'
import { requireNotBlacklisted } from '@/services/posts/blacklist'
import { truncateName } from '@/utils/truncate'
import type { PagerFeatures } from '../pager/features'
import type { VideoContentType } from '../video'
import { createReplyTarget, createVideoTarget } from './commentTargets'
import { isCommentGone, NEWEST_FIRST_OPTION, type Comments, type VideoComment } from './useComments'

export interface CommentedVideo {
  videoId: number
  contentType: VideoContentType
  blacklistSource: PagerFeatures['blacklistSource']
}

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
  /** `undefined` while the form is closed. Without a `parentComment`, the form is for a comment on the video itself. */
  const form = shallowRef<{ parentComment?: VideoComment }>()
  const getParentComment = () => form.value?.parentComment

  const videoTarget = createVideoTarget(videoId, contentType)
  function getTarget(): CommentTarget | undefined {
    if (!form.value) return undefined
    const parentComment = getParentComment()
    return parentComment ? createReplyTarget(parentComment) : videoTarget
  }

  // `CommentBox` can't be closed while the text is being sent. So in all callbacks, the form is still the same.
  const { submission, prefetchComments } = useCommentSubmission(getTarget, {
    validate(text) {
      const isTooShort = !getParentComment() && text.length < MIN_COMMENT_LENGTH
      return isTooShort ? `留言不能少于${MIN_COMMENT_LENGTH}字` : undefined
    },
    onRejected(rejection) {
      const parentComment = getParentComment()
      // The form itself shows which words are sensitive.
      if (rejection.code !== RESPONSE_CODE.SENSITIVE_WORDS) toast('提交失败')
      if (parentComment && isCommentGone(rejection)) removeFromList(parentComment)
    },
    onSuccess() {
      const parentComment = getParentComment() // Closing the form clears it.
      closeForm()
      toast('提交成功')
      if (parentComment) {
        void replies.refresh(parentComment)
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
      if (!isBlacklisted) return true
      return requireNotBlacklisted(isBlacklisted) // Only tells the user, without another request.
    }
    try {
      return await requireNotBlacklisted()
    } catch (error) {
      if (!isHandledByApp(error)) toast('暂时无法评论，请稍后重试')
      return false
    }
  }

  const openForm = useAction(async (parentComment?: VideoComment) => {
    if (!(await checkMayComment())) return
    form.value = { parentComment }
    void prefetchComments()
  })

  function closeForm() {
    form.value = undefined
  }

  const commentBox = computed(() => {
    const parentComment = getParentComment()
    return {
      show: Boolean(form.value),
      submission,
      title: parentComment ? `回复 ${truncateName(parentComment.nickname)}` : `写评论（不少于${MIN_COMMENT_LENGTH}字）`,
      placeholder: '说点什么吧~',
      submitText: '发布',
      max: parentComment ? MAX_REPLY_LENGTH : MAX_COMMENT_LENGTH,
      showCount: true,
    }
  })
  return { commentBox, openForm, closeForm, submission }
}
