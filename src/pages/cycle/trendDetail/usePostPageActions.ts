import { AUTHOR_RELATION } from '@/apis/records/circle'
import { useAction, usePageTimeout, useRunWhenOnTop } from '@/composables'
import { confirmRemoval, DELETE_WARNING } from '@/features/circle/comments/removal'
import { setFollowing } from '@/features/circle/users'
import { MESSAGE_READING_MS } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import { moderatePost, type ModerationAction, type PinScope } from '@/services/posts/moderation'
import { deletePost, setPostLiked } from '@/services/posts/operations'
import { countAfterLike } from '@/services/posts/post'
import { requireLoginAndPhoneNumber } from '@/store/gate'
import type { PostState } from './usePost'

/** On this page, moderators pin a post in its forum, and not in the whole circle. */
const PIN_SCOPE: PinScope = 'forum'

/** What the user can do with the open post itself. See `useCommentActions` for its comments. */
export function usePostPageActions({ postId, post, comments, contentErrors, updatePost }: PostState) {
  const runLater = usePageTimeout()
  const runWhenOnTop = useRunWhenOnTop()

  const toggleLike = useAction(async () => {
    if (!post.value || !requireLoginAndPhoneNumber()) return
    const { forumId, postUserId } = post.value
    const shouldLike = !post.value.isLike
    const request = setPostLiked({ postId, forumId, userId: postUserId }, shouldLike)
    await contentErrors.leaveOrReloadIfGone(request)
    // The post may have been reloaded during the request, so its number of likes is read only now.
    const { praiseCount, isLike } = post.value
    updatePost({ isLike: shouldLike, praiseCount: countAfterLike(praiseCount, isLike, shouldLike) })
  })

  const toggleFollowing = useAction(async () => {
    if (!post.value || !requireLoginAndPhoneNumber()) return
    const shouldFollow = post.value.attentionType !== AUTHOR_RELATION.FOLLOWING
    await contentErrors.reloadIfFailed(setFollowing(post.value.postUserId, shouldFollow))
    updatePost({ attentionType: shouldFollow ? AUTHOR_RELATION.FOLLOWING : AUTHOR_RELATION.NOT_FOLLOWING })
  })

  /** Whether the post was deleted. The page closes a moment later. Until then, a second tap must not ask again. */
  let isDeleted = false
  const deleteOwnPost = useAction(async () => {
    if (!post.value || isDeleted || !requireLoginAndPhoneNumber()) return
    const { forumId } = post.value
    const isConfirmed = await confirmRemoval('delete', DELETE_WARNING.postPage)
    if (!isConfirmed) return
    isDeleted = await deletePost({ postId, forumId }) // If the server has kept the post, the user is told so.
    if (isDeleted) runLater(MESSAGE_READING_MS, goBackOrHome)
  })

  /** Runs an action of a moderator. Only moderators see the buttons for this, so nobody has to be asked to log in. */
  const moderate = useAction(async (action: ModerationAction) => {
    if (!post.value) return
    const { forumId } = post.value
    const { changedFields } = await moderatePost(action, { postId, forumId }, PIN_SCOPE)
    const isCanceled = changedFields === undefined
    if (isCanceled) return
    if (action === 'shield') {
      runWhenOnTop(goBackOrHome) // The user may have opened another page during the request.
    } else {
      await comments.reload() // The server sends the post with its comments, so this also reloads the post.
    }
  })

  return { toggleLike, toggleFollowing, deleteOwnPost, moderate }
}
