import { AUTHOR_RELATION, type CirclePostDetail } from '@/apis/records/circle'
import { useAction, usePageTimeout } from '@/composables'
import { confirmRemoval } from '@/features/circle/comments/removal'
import { READING_MS } from '@/features/circle/comments/useContentErrors'
import { setFollowing } from '@/features/circle/users'
import { goBackOrHome } from '@/services/leavePage'
import { moderatePost, type ModerationAction } from '@/services/posts/moderation'
import { deletePost, setPostLiked } from '@/services/posts/operations'
import { countAfterLike } from '@/services/posts/post'
import { requireLoginAndPhone } from '@/store/gate'
import type { PostState } from './usePost'

export const DELETE_WARNING = '帖子/评论删除后将无法恢复'

/** What the user can do with the open post itself. See `useComments` for its comments. */
export function usePostControls({ postId, post, comments, contentErrors, updatePost }: PostState) {
  const runLater = usePageTimeout()

  const toggleLike = useAction(async ({ isLike: wasLiked, postUserId, forumId }: CirclePostDetail) => {
    if (!requireLoginAndPhone()) return
    const isLike = !wasLiked
    await contentErrors.withPageErrors(setPostLiked({ postId, forumId, userId: postUserId }, isLike))
    updatePost({ isLike, praiseCount: countAfterLike(post.value?.praiseCount, post.value?.isLike, isLike) })
  })

  const toggleFollowing = useAction(async ({ attentionType, postUserId }: CirclePostDetail) => {
    if (!requireLoginAndPhone()) return
    const isFollowing = attentionType !== AUTHOR_RELATION.FOLLOWING
    await contentErrors.withReloadOnError(setFollowing(postUserId, isFollowing))
    updatePost({ attentionType: isFollowing ? AUTHOR_RELATION.FOLLOWING : AUTHOR_RELATION.NOT_FOLLOWING })
  })

  /** The page stays open for a moment after the post was deleted. A second tap must not ask again. */
  let isDeleted = false
  const deleteOwnPost = useAction(async ({ forumId }: CirclePostDetail) => {
    if (isDeleted || !requireLoginAndPhone()) return
    if (!(await confirmRemoval('delete', DELETE_WARNING))) return
    isDeleted = await deletePost({ postId, forumId })
    if (isDeleted) runLater(READING_MS, goBackOrHome)
  })

  const moderate = useAction(async (action: ModerationAction, { forumId }: CirclePostDetail) => {
    const { newStatus } = await moderatePost(action, { postId, forumId }, 'forum')
    const isCanceled = newStatus === undefined
    if (isCanceled) return
    // Unlike a direct call, `runLater` waits while another page covers this one.
    if (action === 'shield') runLater(0, goBackOrHome)
    else await comments.reload()
  })

  return { toggleLike, toggleFollowing, deleteOwnPost, moderate }
}
