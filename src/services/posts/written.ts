import { commentDetail, postDetails } from '@/apis/circle'
import type { CircleReply } from '@/apis/records/circle'

/** A comment or a reply, as far as it tells whether something has arrived. */
export interface WrittenRow {
  id: number
  mine: boolean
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

/** What stands where a comment goes. The newest comments of a post stand first. */
export async function writtenAt(place: Place): Promise<WrittenRow[]> {
  if (place.commentId)
    return (await repliesTo(place)).map(({ replyId: id, isMyself, replyContent: text }) => ({
      id,
      mine: Boolean(isMyself),
      text,
    }))
  const { circleCommentList } = await postDetails({ postId: place.postId, currentPage: 1, pageSize: 25 })
  return (circleCommentList ?? []).map(({ commentId: id, isMyself, comment: text }) => ({
    id,
    mine: Boolean(isMyself),
    text,
  }))
}
