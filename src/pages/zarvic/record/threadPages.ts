/** Loads the comments on homework, or the replies to one of them, page by page. */

import { loadCommentWithReplies, postDetails } from '@/apis/circle'
import type { CirclePostDetail } from '@/apis/records/circle'
import { ZarvicError } from '@/features/programme/errors'
import { toList } from '@/utils/lists'
import { toCommentRow, toReplyRow, toRootRow, type HomeworkCommentRow } from './comments'
import { isFlagSet } from './serverValues'

export const HOMEWORK_NOT_READY_MESSAGE = '作业互动数据暂未就绪'

interface ThreadPage {
  rows: HomeworkCommentRow[]
  /** The post that contains the homework. */
  post: CirclePostDetail
  /** Only for replies: the comment to which they belong. */
  rootComment?: HomeworkCommentRow
  /** Whether a moderator has muted the user. */
  isMuted: boolean
}

interface PostParams {
  postId: number
  /** The `recordId` of the homework. */
  practiceHomeId: number
}
interface PageParams {
  currentPage: number
  pageSize: number
}

export async function loadCommentPage(postParams: PostParams, pageParams: PageParams): Promise<ThreadPage> {
  const post = await loadPost(postParams, pageParams)
  return { post, rows: toList(post.circleCommentList).map(toCommentRow), isMuted: isFlagSet(post.isKeepSilence) }
}

/** Replies can only be requested with the `forumId` of the post. So this loads the post first, unless it is passed. */
export async function loadReplyPage(
  commentId: number,
  postParams: PostParams,
  pageParams: PageParams,
  loadedPost?: CirclePostDetail,
): Promise<ThreadPage> {
  const post = loadedPost ?? (await loadPost(postParams, pageParams))
  const { postId } = postParams
  const comment = await loadCommentWithReplies({ commentId, postId, forumId: post.forumId, ...pageParams })
  if (!Array.isArray(comment?.list)) throw new ZarvicError('评论暂时无法加载')
  return {
    post,
    rootComment: toRootRow(commentId, comment),
    rows: toList(comment.list).map(toReplyRow),
    isMuted: isFlagSet(post.isKeepSilence) || isFlagSet(comment.isMute),
  }
}

/** Loads the post together with one page of its comments. */
async function loadPost(postParams: PostParams, pageParams: PageParams): Promise<CirclePostDetail> {
  const post = await postDetails({ ...postParams, ...pageParams })
  if (!post?.forumId) throw new ZarvicError(HOMEWORK_NOT_READY_MESSAGE)
  return post
}
