import {
  createNewRowCheck,
  useRowPrefetch,
  useTextSubmission,
  type TextSubmission,
  type TextSubmissionOptions,
} from '@/composables'
import { TEXTS_PER_PAGE, type PublishedText } from '@/services/posts/publishedTexts'
import { isSameText } from '@/utils/text'
import type { CommentTarget } from './commentTargets'

type CommentSubmissionOptions = Pick<
  TextSubmissionOptions<unknown, string[]>,
  'validate' | 'onRejected' | 'onSuccess' | 'saveServerDraft' | 'onDraftSaved' | 'lockAfterSuccess' | 'verb'
>

/**
 * Submits comments and replies, and keeps a draft for each target. `CommentBox` shows the text field. `getTarget`
 * returns `undefined` while no text field is open.
 *
 * Call `prefetchComments` when the text field opens: if the response to the new comment is lost, the app finds out
 * whether it has arrived by comparing the comments before and after.
 */
export function useCommentSubmission(getTarget: () => CommentTarget | undefined, options: CommentSubmissionOptions) {
  /**
   * Returns the target of the open text field, and throws if none is open. Call this only for what happens while a text
   * field is open. That includes the whole submission, because the user can't close the text field meanwhile.
   */
  function getOpenTarget(): CommentTarget {
    const target = getTarget()
    if (!target) throw new Error('There is no comment target, because no text field is open')
    return target
  }

  const loadComments = () => getOpenTarget().loadLatestComments()
  const { getRowsBefore: getPrefetchedComments, prefetch: prefetchComments } = useRowPrefetch(loadComments)
  const submission: TextSubmission = useTextSubmission({
    ...options,
    getDraftKey: () => getTarget()?.draftKey,
    fetchServerDraft: () => getOpenTarget().loadServerDraft(),
    send(text, signal) {
      const draftId = submission.serverDraft.data.value?.id
      return getOpenTarget().send(text, signal, draftId)
    },
    lostResponseCheck: createNewRowCheck<string, PublishedText>({
      getRowsBefore: getPrefetchedComments,
      fetchRows: loadComments,
      pageSize: TEXTS_PER_PAGE,
      getKey: ({ id }) => id,
      isOwn: ({ isOwn }) => isOwn,
      matches: ({ text }, sentText) => isSameText(text, sentText),
    }),
  })
  return { submission, prefetchComments }
}
