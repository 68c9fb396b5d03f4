import {
  commentDetail,
  deleteCirclePost,
  deleteCircleReply,
  deleteSecondComment,
  operationPost,
  postChoicenessOperate,
  postDetails,
} from '@/apis/circle'
import { loadAllReplies } from '@/services/posts/submittedTexts'
import type { HomeworkCommentRow } from './comments'
import { isAnythingRemoved } from './removedContent'

/**
 * The requests with which authors delete their homework, comments and replies, and with which moderators feature
 * homework and hide anything.
 */

export interface ManagementAction {
  type: 'feature' | 'hide' | 'delete'
  /** The comment or reply. Missing if the action is about the homework itself. */
  row?: Pick<HomeworkCommentRow, 'kind' | 'id'>
  /** Only for `feature`: whether the homework will be featured afterwards. */
  isFeatured: boolean
}

/** The post that contains the homework. `rootId` is the comment whose replies the page shows. */
export interface ManagedPost {
  postId: number
  forumId: number
  rootId?: number
}

/** The server's numbers. */
const REMOVAL_TYPE = { delete: 0, hide: 1 }
const FEATURE_TYPE = { ADD: 1, REMOVE: 2 }

export function sendManagementAction(
  { type, row, isFeatured }: ManagementAction,
  { postId, forumId }: ManagedPost,
): Promise<unknown> {
  if (type === 'feature') {
    return postChoicenessOperate({ postId, type: isFeatured ? FEATURE_TYPE.ADD : FEATURE_TYPE.REMOVE })
  }
  const removalType = REMOVAL_TYPE[type]
  if (row?.kind === 'reply') return deleteSecondComment({ replyId: row.id, postId, type: removalType })
  if (row) return deleteCircleReply({ commentId: row.id, type: removalType })
  if (type === 'delete') return deleteCirclePost({ postId, forumId })
  return operationPost({ postId })
}

/** After a lost response, finds out whether the server has carried out the action. */
export async function hasTakenEffect(
  { type, row, isFeatured }: ManagementAction,
  { postId, forumId, rootId }: ManagedPost,
): Promise<boolean> {
  if (row?.kind === 'reply') {
    const replies = await loadAllReplies({ postId, forumId, commentId: rootId! }) // replies only exist below a comment
    return !replies.some(({ replyId }) => replyId === row.id)
  }
  const fields = { postId, forumId, currentPage: 1, pageSize: 1 }
  const silent = { ignoreToast: true } // An error may just mean that the content was removed, as intended.
  try {
    if (row) {
      await commentDetail({ ...fields, commentId: row.id }, silent)
      return false // The comment still exists.
    }
    const { picked } = await postDetails(fields, silent)
    return type === 'feature' && picked === Number(isFeatured)
  } catch (error) {
    if (isAnythingRemoved(error)) return type !== 'feature'
    throw error
  }
}
