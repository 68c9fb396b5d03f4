import { RequestError, toastIfMessageUnreadable } from '@/apis/http'
import { CIRCLE_ERROR, type CirclePost } from '@/apis/records/circle'
import { useAction, usePageTimeout } from '@/composables'
import { relaunch } from '@/navigation'
import { reportLike } from '@/services/campaign'
import { notifyPostChange } from '@/services/posts/changes'
import { moderatePost, type ModerationAction } from '@/services/posts/moderation'
import { setPostLiked } from '@/services/posts/operations'
import type { PostListFeatures } from './postListVariants'
import type { Posts } from './usePosts'

/** After an error that ends the visit to the circle, the user can read the message for this long. */
const ERROR_DELAY_MS = 1500

/**
 * Likes and moderates the posts of a list. These actions don't change the rows themselves: they notify all pages of the
 * change, and `usePosts` then updates its rows.
 */
export function usePostActions(list: Posts, { pinScope, likesCountAsTasks }: PostListFeatures = {}) {
  const runLater = usePageTimeout()

  function handleLikeError(error: unknown, postId: number) {
    toastIfMessageUnreadable(error)
    switch (error instanceof RequestError ? error.code : undefined) {
      case CIRCLE_ERROR.POST_GONE:
        return notifyPostChange(postId, { isRemoved: true })
      case CIRCLE_ERROR.GONE_FOR_GOOD:
        return runLater(ERROR_DELAY_MS, () => relaunch('pages/index/Index'))
      default:
        throw error
    }
  }

  const like = useAction(
    async (post: CirclePost) => {
      const isLike = !post.isPraise
      try {
        await setPostLiked(post, isLike)
      } catch (error) {
        return handleLikeError(error, post.postId)
      }
      if (isLike && likesCountAsTasks) reportLike()
    },
    { getLockKey: ({ postId }) => postId },
  )

  const moderate = useAction(
    async (action: ModerationAction, post: CirclePost) => {
      // Without a `pinScope`, the moderator can't pin posts. Then the third argument has no effect.
      const { hasReplacedPost } = await moderatePost(action, post, pinScope ?? 'circle')
      if (hasReplacedPost) void list.reload({ scrollToTop: true })
    },
    { getLockKey: (_, { postId }) => postId },
  )

  return { like, moderate }
}
