import { commentDetail, postDetails } from '@/apis/circle'
import type { CircleComment, CircleReply } from '@/apis/records/circle'
import type { Flag } from '@/apis/records/common'
import { isRepeatedPage, toList } from '@/utils/lists'

/**
 * Loads comments and replies. Forms use them to find out whether a text has reached the
 * server although its response was lost.
 */

export interface WrittenText {
  id: number | string
  text?: string
  /** Whether the current user has written it. */
  isOwn?: Flag
}

/** The post or comment below which a text is written. */
interface ParentText {
  postId: number
  forumId: number
  /** Set for replies: the comment that they belong to. */
  commentId?: number
}

/** The number of rows per request. A list with as many rows may have more on the next page. */
export const WRITTEN_PAGE_SIZE = 30
const MAX_PAGES = 20

/** Loads the texts among which a new text appears: all replies to a comment, or the first page of a post's comments. */
export async function loadWrittenTexts(parent: ParentText): Promise<WrittenText[]> {
  if (parent.commentId) {
    const replies = await loadAllReplies(parent)
    return replies.map(({ replyId, replyContent, isMyself }) => ({ id: replyId, text: replyContent, isOwn: isMyself }))
  }
  const { circleCommentList } = await postDetails({
    postId: parent.postId,
    currentPage: 1,
    pageSize: WRITTEN_PAGE_SIZE,
  })
  return toList(circleCommentList).map(({ commentId, comment, isMyself }) => ({
    id: commentId,
    text: comment,
    isOwn: isMyself,
  }))
}

export const loadAllReplies = (parent: ParentText): Promise<CircleReply[]> =>
  loadAllPages(async (page) => {
    const { list } = await commentDetail({ ...parent, ...page })
    return toList(list)
  })

export const loadAllComments = (postId: number): Promise<CircleComment[]> =>
  loadAllPages(async (page) => {
    const { circleCommentList } = await postDetails({ postId, ...page })
    return toList(circleCommentList)
  })

async function loadAllPages<Row>(loadPage: (page: { currentPage: number; pageSize: number }) => Promise<Row[]>) {
  const allRows: Row[] = []
  for (let currentPage = 1; currentPage <= MAX_PAGES; currentPage++) {
    const rows = await loadPage({ currentPage, pageSize: WRITTEN_PAGE_SIZE })
    const lastPage = allRows.slice(-WRITTEN_PAGE_SIZE)
    if (isRepeatedPage(rows, lastPage)) break
    allRows.push(...rows)
    if (rows.length < WRITTEN_PAGE_SIZE) break
  }
  return allRows
}
