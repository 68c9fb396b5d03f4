/**
 * The requests with which authors delete their homework, comments and replies, and with which moderators feature
 * homework and hide anything.
 */

import {
  commentDetail,
  deleteCirclePost,
  deleteCircleReply,
  deleteSecondComment,
  operationPost,
  postChoicenessOperate,
  postDetails,
} from '@/apis/circle'
import { loadAllReplies } from '@/services/posts/publishedTexts'
import type { HomeworkCommentRow } from './comments'
import { isAnythingRemoved } from './removedContent'

/** Without a row, the action is about the homework itself. */
export type ManagementAction =
  | { type: 'feature'; shouldFeature: boolean }
  | { type: 'hide' | 'delete'; row?: Pick<HomeworkCommentRow, 'kind' | 'id'> }
export type ManagementActionType = ManagementAction['type']

export interface ManagedPost {
  /** The post that contains the homework. */
  postId: number
  forumId: number
  /** Only on the page of a single comment: the id of this comment. */
  rootCommentId?: number
}

/** Values of the request field `type` for comments and replies. */
const REMOVAL_TYPE = { delete: 0, hide: 1 }
/** Values of the request field `type` for featuring homework. */
const FEATURE_TYPE = { ADD: 1, REMOVE: 2 }

/** Value of the field `picked` of a post that a moderator has featured. */
export const FEATURED = 1

export function sendManagementAction(action: ManagementAction, { postId, forumId }: ManagedPost): Promise<unknown> {
  if (action.type === 'feature') {
    return postChoicenessOperate({ postId, type: action.shouldFeature ? FEATURE_TYPE.ADD : FEATURE_TYPE.REMOVE })
  }
  const { type, row } = action
  if (!row) {
    if (type === 'delete') return deleteCirclePost({ postId, forumId })
    return operationPost({ postId }) // Hides the homework.
  }
  // Despite their names, these two endpoints also hide. The first is for replies, and the second for comments.
  const removalType = REMOVAL_TYPE[type]
  if (row.kind === 'reply') return deleteSecondComment({ replyId: row.id, postId, type: removalType })
  return deleteCircleReply({ commentId: row.id, type: removalType })
}

/** After a lost response, finds out whether the server has carried out the action. */
export async function hasTakenEffect(
  action: ManagementAction,
  { postId, forumId, rootCommentId }: ManagedPost,
): Promise<boolean> {
  const fields = { postId, forumId, currentPage: 1, pageSize: 1 }
  const noToast = { ignoreToast: true } // An error may just mean that the content was removed, as intended.
  try {
    if (action.type === 'feature') {
      const { picked } = await postDetails(fields, noToast)
      return (picked === FEATURED) === action.shouldFeature
    }
    const { row } = action
    if (row?.kind === 'reply') {
      // There are replies only on the page of a single comment.
      const replies = await loadAllReplies({ postId, forumId, commentId: rootCommentId! })
      return !replies.some(({ replyId }) => replyId === row.id)
    }
    // These requests fail if the comment or the homework was removed.
    if (row) await commentDetail({ ...fields, commentId: row.id }, noToast)
    else await postDetails(fields, noToast)
    return false
  } catch (error) {
    if (!isAnythingRemoved(error)) throw error
    return action.type !== 'feature'
  }
}
