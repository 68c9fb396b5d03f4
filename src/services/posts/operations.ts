import { deleteCirclePost, postLike } from '@/apis/circle'
import { isRejection } from '@/apis/http'
import { CIRCLE_ERROR, OPERATION, POST_STATUS, type CirclePost } from '@/apis/records/circle'
import { toast } from '@/platform/feedback'
import { notifyPostChange } from './changes'

/** Likes a post, or takes the like back. */
export async function setPostLiked(post: Pick<CirclePost, 'postId' | 'forumId' | 'userId'>, isLiked: boolean) {
  const { postId, forumId, userId: authorId } = post
  try {
    await postLike({ postId, isPraise: isLiked ? OPERATION.DO : OPERATION.UNDO, byPraiseId: authorId, forumId })
  } catch (error) {
    const isDoneAlready = hasCode(error, isLiked ? CIRCLE_ERROR.ALREADY_LIKED : CIRCLE_ERROR.NOT_LIKED)
    if (!isDoneAlready) throw error
  }
  notifyPostChange(postId, { isLiked })
}

/** A post's own page doesn't open for hidden posts, so it needn't pass `postStatus`. */
type DeletablePost = Pick<CirclePost, 'postId' | 'forumId'> & Partial<Pick<CirclePost, 'postStatus'>>

/**
 * Deletes the user's own post, and returns whether it is gone. If the server has kept it, a toast tells the user.
 * Throws if the request fails.
 */
export async function deletePost(post: DeletablePost): Promise<boolean> {
  const isDeleted = await requestDeletion(post)
  if (!isDeleted) {
    toast('操作失败，请刷新重试')
    return false
  }
  notifyPostChange(post.postId, { isRemoved: true })
  return true
}

async function requestDeletion({ postId, forumId, postStatus }: DeletablePost): Promise<boolean> {
  try {
    const response = await deleteCirclePost({ postId, forumId })
    // If the user may not delete the post, the server keeps it, and responds without an error.
    return Boolean(response?.permission)
  } catch (error) {
    // `POST_GONE` means that an earlier request has deleted the post, and its response was lost. But for hidden posts
    // the server always sends this code, so there it proves nothing.
    const isDeletedAlready = postStatus !== POST_STATUS.HIDDEN && hasCode(error, CIRCLE_ERROR.POST_GONE)
    if (!isDeletedAlready) throw error
    return true
  }
}

const hasCode = (error: unknown, code: number) => isRejection(error) && Number(error.code) === code
