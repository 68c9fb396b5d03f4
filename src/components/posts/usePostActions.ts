import { RequestError, toastIfMessageEmpty } from '@/apis/http'
import { CIRCLE_ERROR, type CirclePost } from '@/apis/records/circle'
import { useAction, usePageTimeout } from '@/composables'
import { relaunch } from '@/navigation'
import { reportLike } from '@/services/campaign'
import { notifyPostChange } from '@/services/posts/changes'
import { likePost, moderatePost, type ModerationAction } from '@/services/posts/operations'
import type { PostListFeatures } from './postListVariants'
import type { Posts } from './usePosts'

/**
 * Likes and moderates the posts of a list. The rows themselves are updated by `onPostChange` in `usePosts`, as after
 * changes on other pages.
 */
export function usePostActions(list: Posts, { sticky = 'circle', likesCountAsTasks }: PostListFeatures = {}) {
  const later = usePageTimeout()

  function handleLikeError(error: unknown, postId: number) {
    toastIfMessageEmpty(error)
    switch (error instanceof RequestError ? error.code : undefined) {
      case CIRCLE_ERROR.POST_GONE:
        return notifyPostChange(postId, { isRemoved: true })
      case CIRCLE_ERROR.GONE_FOR_GOOD:
        return later(1500, () => relaunch('pages/index/Index'))
      default:
        throw error
    }
  }

  const like = useAction(
    async (post: CirclePost) => {
      const isLike = !post.isPraise
      try {
        await likePost(post, isLike)
      } catch (error) {
        return handleLikeError(error, post.postId)
      }
      if (isLike && likesCountAsTasks) reportLike()
    },
    { lockKey: ({ postId }) => postId },
  )

  const moderate = useAction(
    async (action: ModerationAction, post: CirclePost) => {
      const { hasReplacedPost } = await moderatePost(action, post, sticky)
      if (hasReplacedPost) void list.reload({ scrollToTop: true })
    },
    { lockKey: (_, { postId }) => postId },
  )

  return { like, moderate }
}
