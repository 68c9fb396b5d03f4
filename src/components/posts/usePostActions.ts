import { RequestError, toastIfNotShownYet } from '@/apis/http'
import { CIRCLE_ERROR, type CirclePost } from '@/apis/records/circle'
import { useAction, usePageTimeout } from '@/composables'
import { relaunch } from '@/navigation'
import { MESSAGE_READING_MS } from '@/platform/feedback'
import { reportLike } from '@/services/campaign'
import { notifyPostChange } from '@/services/posts/changes'
import { moderatePost, type ModerationAction } from '@/services/posts/moderation'
import { setPostLiked } from '@/services/posts/operations'
import type { PostListFeatures } from './postListVariants'
import type { Posts } from './usePosts'

/**
 * Likes and moderates the posts of a list. These actions don't change the rows themselves: they notify all pages of the
 * change, and `usePosts` then updates its rows.
 */
export function usePostActions(posts: Posts, features: PostListFeatures = {}) {
  // `moderatePost` needs a scope, even though lists without one don't offer to pin posts.
  const { pinScope = 'circle', likesCountAsTasks } = features
  const runLater = usePageTimeout()

  /** Handles the errors that mean that the post can't be viewed any more, and rethrows all others. */
  function handleLikeError(error: unknown, postId: number) {
    toastIfNotShownYet(error) // The request itself has already shown the server's other messages.
    const code = error instanceof RequestError ? error.code : undefined
    if (code === CIRCLE_ERROR.POST_GONE) {
      // A moderator has hidden the post, so the lists of all pages remove it.
      notifyPostChange(postId, { isRemoved: true })
    } else if (code === CIRCLE_ERROR.NOT_FOUND) {
      // The post was deleted, or even its whole forum, and this page may belong to that forum. So the home page opens
      // as soon as the user has read the message.
      runLater(MESSAGE_READING_MS, () => relaunch('pages/index/Index'))
    } else {
      throw error
    }
  }

  const toggleLike = useAction(
    async (post: CirclePost) => {
      const shouldLike = !post.isPraise
      try {
        await setPostLiked(post, shouldLike)
      } catch (error) {
        handleLikeError(error, post.postId)
        return
      }
      if (shouldLike && likesCountAsTasks) reportLike()
    },
    { getLockKey: ({ postId }) => postId },
  )

  const moderate = useAction(
    async (action: ModerationAction, post: CirclePost) => {
      const { hasReplacedPost } = await moderatePost(action, post, pinScope)
      // The newly pinned post is now at the top, and the one that it has replaced is elsewhere.
      if (hasReplacedPost) void posts.reload({ scrollToTop: true })
    },
    { getLockKey: (_, { postId }) => postId },
  )

  return { toggleLike, moderate }
}
