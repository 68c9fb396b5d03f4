import { deleteCirclePost, postLike } from '@/apis/circle'
import { isRejection } from '@/apis/http'
import { CIRCLE_ERROR, POST_STATUS, type CirclePost } from '@/apis/records/circle'
import { toast } from '@/platform/feedback'
import { notifyPostChange } from './changes'
import { SWITCH } from './post'

/** Likes a post, or takes the like back. */
export async function setPostLiked(post: Pick<CirclePost, 'postId' | 'forumId' | 'userId'>, isLiked: boolean) {
  const { postId, forumId, userId: authorId } = post
  try {
    await postLike({ postId, isPraise: isLiked ? SWITCH.ON : SWITCH.OFF, byPraiseId: authorId, forumId })
  } catch (error) {
    const isDoneAlready = hasCode(error, isLiked ? CIRCLE_ERROR.ALREADY_LIKED : CIRCLE_ERROR.NOT_LIKED)
    if (!isDoneAlready) throw error
  }
  notifyPostChange(postId, { isLiked })
}

type DeletablePost = Pick<CirclePost, 'postId' | 'forumId'> & Partial<Pick<CirclePost, 'postStatus'>>

/** Deletes the user's own post. Returns whether it is deleted, and shows a toast if the server has kept it. */
export async function deletePost(post: DeletablePost): Promise<boolean> {
  const isDeleted = await requestDeletion(post)
  if (isDeleted) notifyPostChange(post.postId, { isRemoved: true })
  else toast('操作失败，请刷新重试')
  return isDeleted
}

async function requestDeletion({ postId, forumId, postStatus }: DeletablePost): Promise<boolean> {
  try {
    const response = await deleteCirclePost({ postId, forumId })
    return Boolean(response?.permission)
  } catch (error) {
    // "Gone" means that an earlier request has deleted the post, and its response was lost. For a hidden post it means
    // nothing, since the server always says so.
    const isDeletedAlready = postStatus !== POST_STATUS.HIDDEN && hasCode(error, CIRCLE_ERROR.POST_GONE)
    if (!isDeletedAlready) throw error
    return true
  }
}

const hasCode = (error: unknown, code: number) => isRejection(error) && Number(error.code) === code
