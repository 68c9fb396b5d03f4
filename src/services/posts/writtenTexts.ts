import { commentDetail, postDetails } from '@/apis/circle'
import type { CircleComment, CircleReply } from '@/apis/records/circle'
import type { Flag } from '@/apis/records/common'
import { isRepeatedPage, toList } from '@/utils/lists'

/** Loads comments and replies. Forms use them to find out whether a text has reached the server although its response was lost. */

export interface WrittenText {
  id: number | string
  text?: string
  /** Whether the current user has written it. */
  isOwn?: Flag
}

interface Place {
  postId: number
  forumId: number
  /** Set for replies: the comment that they belong to. */
  commentId?: number
}

/** The number of rows per request. A list with as many rows may have more on the next page. */
export const WRITTEN_PAGE_SIZE = 30
const MAX_PAGES = 20

/** Loads what has been written in the same place as a new text: all replies to a comment, or the first page of a post's comments. */
export async function loadWrittenTexts(place: Place): Promise<WrittenText[]> {
  if (place.commentId) {
    const replies = await loadAllReplies(place)
    return replies.map(({ replyId, replyContent, isMyself }) => ({ id: replyId, text: replyContent, isOwn: isMyself }))
  }
  const { circleCommentList } = await postDetails({
    postId: place.postId,
    currentPage: 1,
    pageSize: WRITTEN_PAGE_SIZE,
  })
  return toList(circleCommentList).map(({ commentId, comment, isMyself }) => ({
    id: commentId,
    text: comment,
    isOwn: isMyself,
  }))
}

export const loadAllReplies = (place: Place): Promise<CircleReply[]> =>
  loadAllPages(async (page) => {
    const { list } = await commentDetail({ ...place, ...page })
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
