/**
 * Loads the comments on a post and the replies to a comment. If the response to a new one is lost, its form searches
 * these lists, to find out whether the server has received it.
 */

import { commentDetail, postDetails } from '@/apis/circle'
import type { CircleComment, CircleReply } from '@/apis/records/circleComments'
import type { Flag } from '@/apis/records/common'
import { isRepeatedPage, toList } from '@/utils/lists'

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
/** Limits the requests for a long list. What comes after these pages is left out. */
const MAX_PAGES = 20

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
  const comments = await loadCommentPage(postId, { currentPage: 1, pageSize: TEXTS_PER_PAGE })
  return comments.map((row) => ({ id: row.commentId, text: row.comment, isOwn: row.isMyself }))
}

export function loadAllReplies(comment: CommentRef): Promise<CircleReply[]> {
  return loadAllPages(async (pageRequest) => {
    const { list } = await commentDetail({ ...comment, ...pageRequest })
    return toList(list)
  })
}

export function loadAllComments(postId: number): Promise<CircleComment[]> {
  return loadAllPages((pageRequest) => loadCommentPage(postId, pageRequest))
}

interface PageRequest {
  currentPage: number
  pageSize: number
}

async function loadCommentPage(postId: number, pageRequest: PageRequest): Promise<CircleComment[]> {
  const { circleCommentList } = await postDetails({ postId, ...pageRequest })
  return toList(circleCommentList)
}

async function loadAllPages<Row>(loadPage: (pageRequest: PageRequest) => Promise<Row[]>): Promise<Row[]> {
  const allRows: Row[] = []
  for (let currentPage = 1; currentPage <= MAX_PAGES; currentPage++) {
    const rows = await loadPage({ currentPage, pageSize: TEXTS_PER_PAGE })
    const previousRows = allRows.slice(-TEXTS_PER_PAGE)
    // After the last page, some servers send that page again instead of an empty one.
    if (isRepeatedPage(rows, previousRows)) break
    allRows.push(...rows)
    if (rows.length < TEXTS_PER_PAGE) break
  }
  return allRows
}
