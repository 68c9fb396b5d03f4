import { RequestError, tellIfWordless } from '@/apis/http'
import type { CirclePost } from '@/apis/records/circle'
import { useAction, useLater } from '@/habits'
import { relaunch } from '@/navigation'
import { reportLike } from '@/services/campaign'
import { tellOfPost } from '@/services/posts/news'
import { likePost, moderatePost, type Moderation } from '@/services/posts/operations'
import { CIRCLE_CODE } from '@/services/posts/post'
import type { PostPlace } from './places'
import type { Posts } from './usePosts'

/** Likes and moderation in a list. What comes of them reaches its rows as news, like that of any other page. */
export function usePostActions(list: Posts, { sticky = 'circle', likesAreTasks }: PostPlace = {}) {
  const later = useLater()

  function refused(error: unknown, postId: number) {
    tellIfWordless(error)
    switch (error instanceof RequestError ? error.code : undefined) {
      case CIRCLE_CODE.POST_GONE:
        return tellOfPost(postId, { gone: true })
      case CIRCLE_CODE.GONE_FOR_GOOD:
        return later(1500, () => relaunch('pages/index/Index'))
      default:
        throw error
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
      if (liked && likesAreTasks) reportLike()
    },
    { row: ({ postId }) => postId },
  )

  const moderate = useAction(
    async (what: Moderation, post: CirclePost) => {
      const { replaced } = await moderatePost(what, post, sticky)
      if (replaced) void list.reload({ toTop: true })
    },
    { row: (_, { postId }) => postId },
  )

  return { like, moderate }
}
