import { computed, shallowRef } from 'vue'
import type { Flag } from '@/apis/records/common'
import { createPostCommentTarget, type PostCommentParams } from '@/components/writing/commentTargets'
import { useCommentSubmission } from '@/components/writing/useCommentSubmission'
import { useAction } from '@/composables'
import { requireNotBlacklisted } from '@/services/posts/blacklist'
import { requireLoginAndPhone } from '@/store/gate'
import { requireNotMuted } from '../users'
import type { ContentErrors } from './useContentErrors'

/** The post, comment or reply that the user answers. */
export interface CommentSubject extends PostCommentParams {
  placeholder: string
  /** The author of the post asks for help. */
  asksForHelp?: boolean
  /** Runs once the server has the new text. */
  onSent(text: string): unknown
}

/**
 * The sheet in which the user writes comments and replies. Open it with `openSheet`, and put it into the page's
 * template:
 *
 *     <CommentBox v-bind="commentSheet.props.value" @close="commentSheet.closeSheet()" />
 */
export function useCommentSheet({ handleRowError }: Pick<ContentErrors, 'handleRowError'>, isMuted: () => Flag) {
  const subject = shallowRef<CommentSubject>()
  const { submission, prefetchComments } = useCommentSubmission(
    () => subject.value && createPostCommentTarget(subject.value),
    {
      verb: '发送',
      onRejected: handleRowError,
      onSuccess(text) {
        const { onSent } = subject.value!
        closeSheet()
        onSent(text)
      },
    },
  )

  const openSheet = useAction(async (newSubject: CommentSubject) => {
    if (!requireLoginAndPhone() || !requireNotMuted(isMuted()) || !(await requireNotBlacklisted())) return
    subject.value = newSubject
    // If the response to the new comment is lost, the app finds out whether the comment has arrived by comparing the
    // user's comments before and after. So this loads the earlier ones, while the user already writes.
    void prefetchComments()
  })
  function closeSheet() {
    subject.value = undefined
  }

  const props = computed(() => ({
    show: subject.value !== undefined,
    submission,
    title: subject.value?.asksForHelp ? '帮助TA' : '评论',
    placeholder: subject.value?.placeholder,
  }))
  return { props, openSheet, closeSheet, submission }
}
