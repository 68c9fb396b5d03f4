import { commentDetail, postDetails } from '@/apis/circle'
import type { CircleReply } from '@/apis/records/circle'

/** What the member has written, as far as it tells whether something has arrived. */
export interface WrittenRow {
  id: number | string
  text?: string
}

interface Place {
  postId: number
  forumId: number
  /** The comment whose replies are meant. */
  commentId?: number
}

const PAGE_SIZE = 100
const MOST_PAGES = 10

/** All replies to a comment; the newest stand last. */
export async function repliesTo(place: Place): Promise<CircleReply[]> {
  const rows: CircleReply[] = []
  for (let currentPage = 1; currentPage <= MOST_PAGES; currentPage++) {
    const { list } = await commentDetail({ ...place, currentPage, pageSize: PAGE_SIZE })
    rows.push(...(list ?? []))
    if ((list ?? []).length < PAGE_SIZE) break
  }
  return rows
}

/** The member's own words where a comment goes. The newest comments of a post stand first. */
export async function writtenAt(place: Place): Promise<WrittenRow[]> {
  if (place.commentId)
    return (await repliesTo(place))
      .filter(({ isMyself }) => isMyself)
      .map(({ replyId: id, replyContent: text }) => ({ id, text }))
  const { circleCommentList } = await postDetails({ postId: place.postId, currentPage: 1, pageSize: 25 })
  return (circleCommentList ?? [])
    .filter(({ isMyself }) => isMyself)
    .map(({ commentId: id, comment: text }) => ({ id, text }))
}
