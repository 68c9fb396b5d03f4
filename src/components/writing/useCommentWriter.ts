import { getPostCommentDraft, getReplyCommentDraft, postComment, replyComment } from '@/apis/circle'
import type { Fields, RequestOptions } from '@/apis/http'
import { selectHomeworkStaging, submitLesson } from '@/apis/study'
import {
  detectNewRow,
  throwIfTextRejected,
  useRowPrefetch,
  useTextSubmission,
  type ServerDraft,
  type TextSubmission,
  type TextSubmissionOptions,
} from '@/composables'
import { loadWrittenTexts, WRITTEN_PAGE_SIZE, type WrittenText } from '@/services/posts/writtenTexts'
import { isSameText } from '@/utils/text'

/** What the user comments on: a post, another comment, a lesson or a short video. */
export interface CommentTarget {
  /** Identifies the target, such as `comment:12`. The user's draft is stored under this name. */
  name: string
  loadServerDraft(): Promise<ServerDraft | null | undefined>
  send(text: string, signal: AbortSignal, draftId?: number): Promise<unknown>
  /**
   * Loads the latest comments, to find out whether the server has received one. There are up to `WRITTEN_PAGE_SIZE` of
   * them.
   */
  loadWrittenTexts(): Promise<WrittenText[]>
}

export interface PostCommentParams {
  postId: number
  forumId: number
  /** The comment or reply that the user replies to. Missing for a comment on the post itself. */
  reply?: { type: number; commentId: number; replyId: number; toUserId: number }
}

type CommentWriterOptions = Pick<
  TextSubmissionOptions<unknown, string[]>,
  'validate' | 'onRejected' | 'onSuccess' | 'saveServerDraft' | 'onDraftSaved' | 'lockAfterSuccess' | 'verb'
>

/**
 * Submits comments and replies, and keeps a draft for each target; `CommentBox` shows the text field. Call
 * `prefetchWrittenTexts` when the text field opens.
 */
export function useCommentWriter(getTarget: () => CommentTarget | undefined, options: CommentWriterOptions) {
  const { validate, onRejected, onSuccess, saveServerDraft, onDraftSaved, lockAfterSuccess, verb } = options
  // While the text field is open, there is a target. The functions below run only then.
  const fetchRows = () => getTarget()!.loadWrittenTexts()
  const { getRowsBefore, prefetch } = useRowPrefetch(fetchRows)
  const writer: TextSubmission = useTextSubmission({
    validate,
    onRejected,
    onSuccess,
    saveServerDraft,
    onDraftSaved,
    lockAfterSuccess,
    verb,
    getDraftKey: () => getTarget()?.name,
    fetchServerDraft: () => getTarget()!.loadServerDraft(),
    send: (text, signal) => getTarget()!.send(text, signal, writer.serverDraft.data.value?.id),
    lostResponseCheck: detectNewRow<string, WrittenText>({
      getRowsBefore,
      fetchRows,
      pageSize: WRITTEN_PAGE_SIZE,
      key: ({ id }) => id,
      isOwn: ({ isOwn }) => isOwn,
      matches: ({ text }, sentText) => isSameText(text, sentText),
    }),
  })
  return { writer, prefetchWrittenTexts: prefetch }
}

/**
 * For comments on a post of the circle, the app's community. With `reply`, the user replies to another comment.
 * `options` apply to all requests.
 */
export function createPostCommentTarget(
  { postId, forumId, reply }: PostCommentParams,
  options?: RequestOptions,
): CommentTarget {
  return {
    name: reply ? `reply:${reply.type}:${reply.replyId}` : `comment:${postId}`,
    async loadServerDraft() {
      const draft = reply
        ? await getReplyCommentDraft({ ...reply }, options)
        : await getPostCommentDraft({ postId }, options)
      return draft && { text: draft.content, rejectedWords: draft.sensitiveWord, id: draft.commentId }
    },
    async send(content, signal, draftId) {
      const comment = { postId, forumId, content }
      const requestOptions = { ...options, signal }
      // The server expects `compatibility`, which is always 1. `commentId` is the id of its draft.
      const response = reply
        ? await replyComment({ ...reply, ...comment }, requestOptions)
        : await postComment({ ...comment, compatibility: 1, commentId: draftId ?? '' }, requestOptions)
      return throwIfCommentRejected(response)
    },
    loadWrittenTexts: () => loadWrittenTexts({ postId, forumId, commentId: reply?.commentId }),
  }
}

/** For comments on a lesson or a short video. The server stores them as homework. */
export function createLessonCommentTarget(
  lesson: { pkId?: string | number; type: string },
  extraFields: Fields,
  loadLessonComments: CommentTarget['loadWrittenTexts'],
): CommentTarget {
  return {
    name: `message:${lesson.type}:${lesson.pkId}`,
    async loadServerDraft() {
      const draft = await selectHomeworkStaging(lesson)
      return { text: draft?.homeworkContent, rejectedWords: draft?.sensitiveWord }
    },
    send: (content, signal) => submitLesson({ ...lesson, ...extraFields, content }, { signal }),
    loadWrittenTexts: loadLessonComments,
  }
}

/**
 * Returns the response to a comment, or throws if the server has rejected its words. The server then answers `false`.
 * For posts and suggestions, `false` has no such meaning.
 */
export function throwIfCommentRejected<T>(response: T): T {
  if (response === false) throwIfTextRejected({ state: false })
  return response
}
