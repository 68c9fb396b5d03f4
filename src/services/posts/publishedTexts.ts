/**
 * Loads the comments on a post and the replies to a comment. If the response to a new one is lost, its form searches
 * these lists, to find out whether the server has received it.
 */

import { loadCommentWithReplies, postDetails } from '@/apis/circle'
import type { CircleComment, CircleReply } from '@/apis/records/circleComments'
import type { Flag } from '@/apis/records/common'
import { loadAllPages } from '@/utils/allPages'
import { toList } from '@/utils/lists'

/** A comment or a reply that the server has. */
export interface PublishedText {
  id: number | string
  text?: string
  /** Whether the current user has written it. */
  isOwn?: Flag
}

interface PostRef {
  postId: number
  forumId: number
}
interface CommentRef extends PostRef {
  commentId: number
}

/** The number of rows that the app requests at once. A page with fewer rows is the last one. */
export const TEXTS_PER_PAGE = 30

/** What comes after these pages of a long list is left out. */
const PAGE_LIMITS = { pageSize: TEXTS_PER_PAGE, maxPages: 20 }

/**
 * Loads the texts among which a new text appears: with `commentId`, the replies to this comment, and otherwise the
 * comments on the post.
 */
export async function loadPublishedTexts(target: PostRef & { commentId?: number }): Promise<PublishedText[]> {
  const { postId, forumId, commentId } = target
  if (commentId) {
    // A new reply may be on any page.
    const replies = await loadAllReplies({ postId, forumId, commentId })
    return replies.map(({ replyId, replyContent, isMyself }) => ({ id: replyId, text: replyContent, isOwn: isMyself }))
  }
  // A new comment is on the first page.
  const comments = await loadCommentPage(postId, 1)
  return comments.map((row) => ({ id: row.commentId, text: row.comment, isOwn: row.isMyself }))
}

export function loadAllReplies(comment: CommentRef): Promise<CircleReply[]> {
  return loadAllPages(async (currentPage) => {
    const { list } = await loadCommentWithReplies({ ...comment, currentPage, pageSize: TEXTS_PER_PAGE })
    return toList(list)
  }, PAGE_LIMITS)
}

export function loadAllComments(postId: number): Promise<CircleComment[]> {
  return loadAllPages((currentPage) => loadCommentPage(postId, currentPage), PAGE_LIMITS)
}

async function loadCommentPage(postId: number, currentPage: number): Promise<CircleComment[]> {
  const { circleCommentList } = await postDetails({ postId, currentPage, pageSize: TEXTS_PER_PAGE })
  return toList(circleCommentList)
}
