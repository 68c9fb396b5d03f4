import { computed, shallowRef } from 'vue'
import {
  createPostCommentTarget,
  useCommentWriter,
  type PostCommentParams,
} from '@/components/writing/useCommentWriter'
import { useAction } from '@/composables'
import { requireNotBlacklisted } from '@/services/posts/blacklist'
import { requireLoginAndPhone } from '@/store/gate'
import { requireNotMuted } from '../people'
import type { ContentErrors } from './useContentErrors'

/** The post, comment or reply that the user writes about. */
export interface CommentSubject extends PostCommentParams {
  placeholder: string
  /** The post asks for help. */
  isSeek?: boolean
  /** The server has received the comment. */
  onSent(text: string): unknown
}

/**
 * The sheet in which the user writes comments and replies. Open it with `openSheet`, and put it into the page's template:
 *
 *     <CommentBox v-bind="commentSheet.props.value" @close="commentSheet.closeSheet()" />
 */
export function useCommentSheet({ handleRowError }: Pick<ContentErrors, 'handleRowError'>, isMuted: () => unknown) {
  const subject = shallowRef<CommentSubject>()
  const { writer, prefetchWrittenTexts } = useCommentWriter(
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
    void prefetchWrittenTexts()
  })
  function closeSheet() {
    subject.value = undefined
  }

  const props = computed(() => ({
    show: Boolean(subject.value),
    writer,
    title: subject.value?.isSeek ? '帮助TA' : '评论',
    placeholder: subject.value?.placeholder,
  }))
  return { props, openSheet, closeSheet, writer }
}
