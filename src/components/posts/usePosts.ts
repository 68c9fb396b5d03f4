import { shallowRef, type ShallowRef } from 'vue'
import { required } from '@/apis/http'
import type { CirclePost, CircleViewer, CirclePostPage, ForumHeader } from '@/apis/records/circle'
import { usePaged, type Paged } from '@/habits'
import { changedBy, onPostNews } from '@/services/posts/news'
import { POST_STATUS, postsOf } from '@/services/posts/post'

interface PostsOptions<F> {
  size?: number
  /** The messages under a lesson: they are shared with the lesson's picture. */
  underLesson?: boolean
  /** The member's own, to copy and delete: what a moderator has hidden is among them. */
  withHidden?: boolean
  /** Read when the list reloads. */
  filter?: () => F
  now?: boolean
}

export interface Posts extends Paged<CirclePost> {
  viewer: Readonly<ShallowRef<CircleViewer | undefined>>
  /** Only in a forum's feed. */
  forum: Readonly<ShallowRef<ForumHeader | undefined>>
}

/** The rows of a post list: `ask` is one of the circle's feeds. */
export function usePosts<F = undefined>(
  ask: (page: { currentPage: number; pageSize: number }, filter: F) => Promise<CirclePostPage>,
  options: PostsOptions<F> = {},
): Posts {
  const { size = 20, underLesson, withHidden, filter, now } = options
  const viewer = shallowRef<CircleViewer>()
  const forum = shallowRef<ForumHeader>()
  const list = usePaged<CirclePost, F>({
    size,
    filter,
    now,
    key: ({ postId }) => postId,
    shown: ({ postStatus }) => withHidden || postStatus !== POST_STATUS.HIDDEN,
    async load({ page, size: pageSize, filter: chosen, isLatest }) {
      const answer = required(await ask({ currentPage: page, pageSize }, chosen))
      if (isLatest()) {
        viewer.value = answer.circleUserInfoVo
        forum.value = answer.circleForumInfoVo
      }
      return postsOf(answer, underLesson)
    },
  })

  onPostNews((postId, news) => {
    if (!list.rows.value.some((post) => post.postId === postId)) return
    if (!news.gone) return list.update(postId, (post) => changedBy(news, post))
    if (!withHidden) list.remove(postId)
    if (withHidden || !list.rows.value.length) void list.reload()
  })

  return { ...list, viewer, forum }
}
