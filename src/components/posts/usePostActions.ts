import { RequestError, untold } from '@/apis/http'
import type { CirclePost } from '@/apis/records/circle'
import { useAction, useLater } from '@/habits'
import { relaunch } from '@/navigation'
import { toast } from '@/platform/feedback'
import { reportLike } from '@/services/campaign'
import { announceGone } from '@/services/posts/gone'
import { likePost, moderatePost, type Moderation } from '@/services/posts/operations'
import { CIRCLE_CODE } from '@/services/posts/post'
import type { PostPlace } from './places'
import type { Posts } from './usePosts'

/** Likes and moderation in a list: every outcome is written into its row. */
export function usePostActions(list: Posts, { sticky = 'circle', likesAreTasks }: PostPlace = {}) {
  const later = useLater()

  const setLiked = (postId: number, liked: boolean) =>
    list.update(postId, (row) => ({
      ...row,
      isPraise: liked,
      praiseCount: Math.max(0, row.praiseCount + (liked ? 1 : -1)),
    }))

  function refused(error: unknown, postId: number) {
    switch (error instanceof RequestError ? error.code : undefined) {
      case CIRCLE_CODE.ALREADY_LIKED:
        return setLiked(postId, true)
      case CIRCLE_CODE.NOT_LIKED:
        return setLiked(postId, false)
      case CIRCLE_CODE.POST_GONE:
        return announceGone(postId)
      case CIRCLE_CODE.GONE_FOR_GOOD:
        return later(1500, () => relaunch('pages/index/Index'))
      default:
        toast(untold(error))
    }
  }

  const like = useAction(
    async (post: CirclePost) => {
      const { postId } = post
      const liked = !post.isPraise
      try {
        await likePost(post, liked)
      } catch (error) {
        return refused(error, postId)
      }
      setLiked(postId, liked)
      if (liked && likesAreTasks) reportLike()
    },
    { row: ({ postId }) => postId },
  )

  const moderate = useAction(
    async (what: Moderation, post: CirclePost) => {
      const { now, replaced } = await moderatePost(what, post, sticky)
      if (replaced) void list.reload({ toTop: true })
      else if (now) list.update(post.postId, now)
    },
    { row: (_, { postId }) => postId },
  )

  return { like, moderate }
}
