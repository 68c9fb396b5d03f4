/**
 * The requests with which authors delete their homework, comments and replies, and with which moderators feature
 * homework and hide anything.
 */

// The server's names are misleading: the last two endpoints also hide, and `deleteCircleReply` is for comments.
import {
  loadCommentWithReplies,
  deleteCirclePost,
  hidePost,
  setPostFeatured,
  postDetails,
  deleteComment,
  deleteReply,
} from '@/apis/circle'
import { OPERATION, type CirclePostDetail } from '@/apis/records/circle'
import { REMOVAL_TYPE } from '@/features/circle/comments/removal'
import { loadAllReplies } from '@/services/posts/publishedTexts'
import type { HomeworkCommentRow } from './comments'
import { isAnythingRemoved } from './removedContent'

type RowRef = Pick<HomeworkCommentRow, 'kind' | 'id'>

/** Without a row, the action is about the homework itself. */
export type ManagementAction = { type: 'feature'; shouldFeature: boolean } | { type: 'hide' | 'delete'; row?: RowRef }
export type ManagementActionType = ManagementAction['type']

export interface ManagedPost {
  /** The post that contains the homework. */
  postId: number
  forumId: number
  /** Only on the page of a single comment: the id of this comment. */
  rootCommentId?: number
}

/** Value of the field `picked` of a post that a moderator has featured. */
export const FEATURED = 1
export const isFeatured = (post?: Pick<CirclePostDetail, 'picked'>) => post?.picked === FEATURED

export function sendManagementAction(action: ManagementAction, { postId, forumId }: ManagedPost): Promise<unknown> {
  if (action.type === 'feature') {
    return setPostFeatured({ postId, type: action.shouldFeature ? OPERATION.DO : OPERATION.UNDO })
  }
  const isDeletion = action.type === 'delete'
  const { row } = action
  if (!row) return isDeletion ? deleteCirclePost({ postId, forumId }) : hidePost({ postId })
  const type = isDeletion ? REMOVAL_TYPE.delete : REMOVAL_TYPE.shield
  return row.kind === 'reply'
    ? deleteReply({ replyId: row.id, postId, type })
    : deleteComment({ commentId: row.id, type })
}

/** These requests only check whether something exists, so their errors aren't meant for the user. */
const NO_TOAST = { ignoreToast: true }

/** Finds out whether the server has carried out an action. Call this after a lost response. */
export async function hasTakenEffect(action: ManagementAction, post: ManagedPost): Promise<boolean> {
  if (action.type === 'feature') {
    const { postId, forumId } = post
    const latestPost = await postDetails({ postId, forumId, currentPage: 1, pageSize: 1 }, NO_TOAST)
    return isFeatured(latestPost) === action.shouldFeature
  }
  try {
    return !(await exists(action.row, post))
  } catch (error) {
    if (isAnythingRemoved(error)) return true
    throw error
  }
}

/**
 * Whether the server still has the homework, comment or reply. If it was removed, most of these requests reject with an
 * error for which `isAnythingRemoved` returns true. Hidden content counts as removed, even for moderators.
 */
async function exists(row: RowRef | undefined, { postId, forumId, rootCommentId }: ManagedPost): Promise<boolean> {
  if (row?.kind === 'reply') {
    // There are replies only on the page of a single comment.
    const replies = await loadAllReplies({ postId, forumId, commentId: rootCommentId! })
    return replies.some(({ replyId }) => replyId === row.id)
  }
  const params = { postId, forumId, currentPage: 1, pageSize: 1 }
  if (row) await loadCommentWithReplies({ ...params, commentId: row.id }, NO_TOAST)
  else await postDetails(params, NO_TOAST)
  return true
}
