/**
 * Loads comments and replies. If the response to a new one is lost, its form searches these lists, to find out whether
 * the server has received it.
 */

import { commentDetail, postDetails } from '@/apis/circle'
import type { CircleComment, CircleReply } from '@/apis/records/circle'
import type { Flag } from '@/apis/records/common'
import { isRepeatedPage, toList } from '@/utils/lists'

export interface SubmittedText {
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

/** The number of rows per request. A list with as many rows may have more on the next page. */
export const TEXTS_PER_PAGE = 30
/** Limits the requests for a long list. What comes after these pages is left out. */
const MAX_PAGES = 20

/**
 * Loads the texts among which a new text appears. A new comment on a post is on the first page. A new reply to a
 * comment may be on any page, so all replies are loaded.
 */
export async function loadSubmittedTexts({
  commentId,
  ...post
}: PostRef & Partial<CommentRef>): Promise<SubmittedText[]> {
  if (commentId) {
    const replies = await loadAllReplies({ ...post, commentId })
    return replies.map(({ replyId, replyContent, isMyself }) => ({ id: replyId, text: replyContent, isOwn: isMyself }))
  }
  const comments = await loadCommentPage(post.postId, { currentPage: 1, pageSize: TEXTS_PER_PAGE })
  return comments.map((row) => ({ id: row.commentId, text: row.comment, isOwn: row.isMyself }))
}

export const loadAllReplies = (comment: CommentRef): Promise<CircleReply[]> =>
  loadAllPages(async (pageRequest) => {
    const { list } = await commentDetail({ ...comment, ...pageRequest })
    return toList(list)
  })

export const loadAllComments = (postId: number): Promise<CircleComment[]> =>
  loadAllPages((pageRequest) => loadCommentPage(postId, pageRequest))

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
    if (isRepeatedPage(rows, previousRows)) break // some servers do this instead of sending an empty page
    allRows.push(...rows)
    if (rows.length < TEXTS_PER_PAGE) break
  }
  return allRows
}
