import {
  createNewRowCheck,
  useRowPrefetch,
  useTextSubmission,
  type TextSubmission,
  type TextSubmissionOptions,
} from '@/composables'
import { TEXTS_PER_PAGE, type SubmittedText } from '@/services/posts/submittedTexts'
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
  /** For everything that happens only while a text field is open. */
  function getOpenTarget(): CommentTarget {
    const target = getTarget()
    if (!target) throw new Error('There is no comment target, because no text field is open')
    return target
  }

  const fetchComments = () => getOpenTarget().loadLatestComments()
  const { getRowsBefore, prefetch } = useRowPrefetch(fetchComments)
  const submission: TextSubmission = useTextSubmission({
    ...options,
    getDraftKey: () => getTarget()?.name,
    fetchServerDraft: () => getOpenTarget().loadServerDraft(),
    send: (text, signal) => getOpenTarget().send(text, signal, submission.serverDraft.data.value?.id),
    lostResponseCheck: createNewRowCheck<string, SubmittedText>({
      getRowsBefore,
      fetchRows: fetchComments,
      pageSize: TEXTS_PER_PAGE,
      getKey: ({ id }) => id,
      isOwn: ({ isOwn }) => isOwn,
      matches: ({ text }, sentText) => isSameText(text, sentText),
    }),
  })
  return { submission, prefetchComments: prefetch }
}
