import { getPostCommentDraft, getReplyCommentDraft, postComment, replyComment } from '@/apis/circle'
import type { Fields, RequestOptions } from '@/apis/http'
import { selectHomeworkStaging, submitLesson } from '@/apis/lessons'
import { throwIfTextRejected, type ServerDraft } from '@/composables'
import { loadSubmittedTexts, type SubmittedText } from '@/services/posts/submittedTexts'

/** What the user comments on: a post, another comment, a lesson or a short video. */
export interface CommentTarget {
  /** Identifies the target, such as `comment:12`. The user's draft is stored under this name. */
  name: string
  loadServerDraft(): Promise<ServerDraft | null | undefined>
  /** `draftId` is the id of the server's draft, if there is one. */
  send(text: string, signal: AbortSignal, draftId?: number): Promise<unknown>
  /**
   * Loads the latest comments, at most `TEXTS_PER_PAGE`. If the response to a new comment is lost, they show whether
   * the comment has arrived.
   */
  loadLatestComments(): Promise<SubmittedText[]>
}

export interface PostCommentParams {
  postId: number
  forumId: number
  /** The comment or reply that the user replies to. Missing for a comment on the post itself. */
  reply?: { type: number; commentId: number; replyId: number; toUserId: number }
}

/**
 * For comments on a post of the circle, the app's community. With `reply`, the user replies to another comment.
 * `options` apply to the requests that load the server's draft and send the comment.
 */
export function createPostCommentTarget(
  { postId, forumId, reply }: PostCommentParams,
  options?: RequestOptions,
): CommentTarget {
  return {
    name: reply ? `reply:${reply.type}:${reply.replyId}` : `comment:${postId}`,
    async loadServerDraft() {
      const draft = reply ? await getReplyCommentDraft(reply, options) : await getPostCommentDraft({ postId }, options)
      return draft && { text: draft.content, sensitiveWords: draft.sensitiveWord, id: draft.commentId }
    },
    async send(content, signal, draftId) {
      const comment = { postId, forumId, content }
      const sendOptions = { ...options, signal }
      if (reply) return throwIfCommentRejected(await replyComment({ ...reply, ...comment }, sendOptions))
      // Here `commentId` is the id of the server's draft. The server also expects `compatibility`, which is always 1.
      const fields = { ...comment, compatibility: 1, commentId: draftId ?? '' }
      return throwIfCommentRejected(await postComment(fields, sendOptions))
    },
    loadLatestComments: () => loadSubmittedTexts({ postId, forumId, commentId: reply?.commentId }),
  }
}

/**
 * For comments on a lesson or a short video, whose id is `pkId`. The server stores them as homework. `extraFields` are
 * sent with each comment.
 */
export function createLessonCommentTarget(
  lesson: { pkId?: string | number; type: string },
  extraFields: Fields,
  loadLatestComments: CommentTarget['loadLatestComments'],
): CommentTarget {
  return {
    name: `message:${lesson.type}:${lesson.pkId}`,
    async loadServerDraft() {
      const draft = await selectHomeworkStaging(lesson)
      return { text: draft?.homeworkContent, sensitiveWords: draft?.sensitiveWord }
    },
    send: (content, signal) => submitLesson({ ...lesson, ...extraFields, content }, { signal }),
    loadLatestComments,
  }
}

/**
 * Throws if the server has rejected a comment because of its words, and returns the response otherwise. The response to
 * a rejected comment is successful, but its data is just `false`.
 */
export function throwIfCommentRejected<T>(response: T): T {
  if (response === false) throwIfTextRejected({ state: false })
  return response
}
