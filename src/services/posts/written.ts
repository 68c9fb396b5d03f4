import { commentDetail, postDetails } from '@/apis/circle'
import type { CircleComment, CircleReply } from '@/apis/records/circle'
import type { Flag } from '@/apis/records/common'
import { comesAgain, listOf } from '@/utils/lists'

/** What is written somewhere, as far as it tells whether something of the member's has arrived. */
export interface WrittenRow {
  id: number | string
  text?: string
  /** The member wrote it. */
  mine?: Flag
}

interface Place {
  postId: number
  forumId: number
  /** The comment whose replies are meant. */
  commentId?: number
}

/** As many rows as are asked for at once. */
export const WRITTEN_PAGE = 30
const MOST_PAGES = 20

async function everyPage<Row>(load: (page: { currentPage: number; pageSize: number }) => Promise<Row[]>) {
  const rows: Row[] = []
  for (let currentPage = 1; currentPage <= MOST_PAGES; currentPage++) {
    const found = await load({ currentPage, pageSize: WRITTEN_PAGE })
    if (comesAgain(found, rows.slice(-WRITTEN_PAGE))) break
    rows.push(...found)
    if (found.length < WRITTEN_PAGE) break
  }
  return rows
}

/** All replies to a comment. */
export const repliesTo = (place: Place): Promise<CircleReply[]> =>
  everyPage(async (page) => listOf((await commentDetail({ ...place, ...page })).list))
/** All comments on a post. */
export const commentsOn = (postId: number): Promise<CircleComment[]> =>
  everyPage(async (page) => listOf((await postDetails({ postId, ...page })).circleCommentList))

/** What stands where a comment goes: all replies, or a page of comments. */
export async function writtenAt(place: Place): Promise<WrittenRow[]> {
  if (place.commentId)
    return (await repliesTo(place)).map(({ replyId: id, replyContent: text, isMyself: mine }) => ({ id, text, mine }))
  const { circleCommentList } = await postDetails({ postId: place.postId, currentPage: 1, pageSize: WRITTEN_PAGE })
  return listOf(circleCommentList).map(({ commentId: id, comment: text, isMyself: mine }) => ({ id, text, mine }))
}
