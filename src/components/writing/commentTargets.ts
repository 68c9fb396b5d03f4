import { getPostCommentDraft, getReplyCommentDraft, postComment, replyComment } from '@/apis/circle'
import type { Fields, RequestOptions } from '@/apis/http'
import type { REPLY_TYPE } from '@/apis/records/circleComments'
import { selectHomeworkStaging, sendMessage } from '@/apis/lessons'
import { throwIfTextRejected, type ServerDraft } from '@/composables'
import { loadPublishedTexts, type PublishedText } from '@/services/posts/publishedTexts'
import type { CodeOf } from '@/utils/codes'

/** What the user comments on: a post, another comment, a lesson or a short video. */
export interface CommentTarget {
  /** The key under which the phone keeps the user's draft, such as `comment:12`. */
  draftKey: string
  loadServerDraft(): Promise<ServerDraft | null | undefined>
  /** `draftId` is the id of the server's draft, if it has one. */
  send(text: string, signal: AbortSignal, draftId?: number): Promise<unknown>
  /**
   * Loads the first page of the latest comments. If the response to a new comment is lost, they show whether the
   * comment has arrived.
   */
  loadLatestComments(): Promise<PublishedText[]>
}

export interface PostCommentParams {
  postId: number
  forumId: number
  /** Missing for a comment on the post itself. */
  reply?: {
    type: CodeOf<typeof REPLY_TYPE>
    /** The comment to which all these replies belong. */
    commentId: number
    /** The comment or reply that the user replies to. */
    replyId: number
    /** The author of that comment or reply. */
    toUserId: number
  }
}

/**
 * Creates the target for comments on a post of the circle, the app's community. With `reply`, the user replies to
 * another comment. `options` apply to the requests that load the server's draft and send the comment.
 */
export function createPostCommentTarget(
  { postId, forumId, reply }: PostCommentParams,
  options?: RequestOptions,
): CommentTarget {
  return {
    draftKey: reply ? `reply:${reply.type}:${reply.replyId}` : `comment:${postId}`,
    async loadServerDraft() {
      const draft = reply ? await getReplyCommentDraft(reply, options) : await getPostCommentDraft({ postId }, options)
      if (!draft) return undefined
      return { text: draft.content, sensitiveWords: draft.sensitiveWord, id: draft.commentId }
    },
    async send(content, signal, draftId) {
      const comment = { postId, forumId, content }
      const sendOptions = { ...options, signal }
      // The server's drafts of replies have no id.
      if (reply) return throwIfCommentRejected(await replyComment({ ...reply, ...comment }, sendOptions))
      // Here `commentId` is the id of the server's draft. The server also expects `compatibility`, which is always 1.
      const fields = { ...comment, compatibility: 1, commentId: draftId ?? '' }
      return throwIfCommentRejected(await postComment(fields, sendOptions))
    },
    loadLatestComments: () => loadPublishedTexts({ postId, forumId, commentId: reply?.commentId }),
  }
}

/**
 * Creates the target for comments on a lesson or a short video, whose id is `pkId`. The server calls these comments
 * "homework", and some pages call them messages. `extraFields` are sent with each comment.
 */
export function createLessonCommentTarget(
  lesson: { pkId?: string | number; type: string },
  extraFields: Fields,
  loadLatestComments: CommentTarget['loadLatestComments'],
): CommentTarget {
  return {
    draftKey: `message:${lesson.type}:${lesson.pkId}`,
    async loadServerDraft() {
      const draft = await selectHomeworkStaging(lesson)
      if (!draft) return undefined
      return { text: draft.homeworkContent, sensitiveWords: draft.sensitiveWord }
    },
    send: (content, signal) => sendMessage({ ...lesson, ...extraFields, content }, { signal }),
    loadLatestComments,
  }
}

/**
 * Throws if the server has rejected a comment because of its words, and returns the response otherwise. The response to
 * a rejected comment is successful, but its data is just `false`.
 */
export function throwIfCommentRejected<T>(response: T): T {
  // For other texts, the server reports a rejection as `{ state: false }`.
  if (response === false) throwIfTextRejected({ state: false })
  return response
}
