/** Posts of the seed data that several tests use. */

import type { Database } from '../../server/core/database.ts'
import { getPost } from '../../server/database/circle/posts.ts'

/** 欢迎来到学习圈: by `teacher`, and pinned in the whole circle. It has reached the maximum number of tips. */
export const WELCOME_POST_ID = 80_001

/** 坚持第21天: by `main`, in the forum 睡眠小屋, with two comments and three tips. */
export const SLEEP_POST_ID = 80_002
export const SLEEP_POST_PATH = `/pages/cycle/trendDetail/TrendDetail?postId=${SLEEP_POST_ID}`

/** The path of the page that shows the first comment on a post, with its replies. */
export function getFirstCommentPath(db: Database, postId: number): string {
  const { forumId, comments } = getPost(db, postId)
  const query = `commentId=${comments[0].commentId}&forumId=${forumId}&postId=${postId}`
  return `/pages/cycle/commentDetail/CommentDetail?${query}`
}
