import { computed, shallowRef } from 'vue'
import type { Flag } from '@/apis/records/common'
import { createPostCommentTarget, type PostCommentParams } from '@/components/writing/commentTargets'
import { useCommentSubmission } from '@/components/writing/useCommentSubmission'
import { useAction } from '@/composables'
import { requireNotBlacklisted } from '@/services/posts/blacklist'
import { requireLoginAndPhoneNumber } from '@/store/gate'
import { requireNotMuted } from '../users'

/** The comment or reply that the user is going to write. */
export interface NewComment extends PostCommentParams {
  placeholder: string
  /** Whether the comment offers help, for which the author of the post has asked. */
  offersHelp?: boolean
  /** Runs after the server has accepted the text. */
  onSent(text: string): unknown
}

interface CommentSheetOptions {
  /** Returns whether a moderator has muted the current user. */
  isMuted(): Flag
  /** Runs after the server has rejected a text, and the user has seen the reason. */
  onRejected(error: unknown): unknown
}

/**
 * The sheet in which the user writes comments and replies. Open it with `openSheet`, and put it into the page's
 * template:
 *
 *     <CommentBox v-bind="commentSheet.boxProps.value" @close="commentSheet.closeSheet()" />
 */
export function useCommentSheet({ isMuted, onRejected }: CommentSheetOptions) {
  /** Undefined while the sheet is closed. */
  const newComment = shallowRef<NewComment>()
  const getTarget = () => (newComment.value ? createPostCommentTarget(newComment.value) : undefined)

  const { submission, prefetchComments } = useCommentSubmission(getTarget, {
    verb: '发送', // For messages such as `发送失败`.
    onRejected,
    onSuccess(text) {
      // `CommentBox` can't be closed while the text is being sent, so the comment is still set.
      const { onSent } = newComment.value!
      closeSheet()
      onSent(text)
    },
  })

  const openSheet = useAction(async (comment: NewComment) => {
    if (!requireLoginAndPhoneNumber()) return
    if (!requireNotMuted(isMuted())) return
    if (!(await requireNotBlacklisted())) return
    newComment.value = comment
    // If the response to the new comment gets lost, the app compares the user's comments before and after, to find out
    // whether the server has saved it. The earlier ones are loaded now, while the user is typing.
    void prefetchComments()
  })
  function closeSheet() {
    newComment.value = undefined
  }

  const boxProps = computed(() => ({
    show: newComment.value !== undefined,
    submission,
    title: newComment.value?.offersHelp ? '帮助TA' : '评论',
    placeholder: newComment.value?.placeholder,
  }))
  return { boxProps, openSheet, closeSheet }
}
