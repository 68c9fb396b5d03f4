import { shallowRef, type ShallowRef } from 'vue'
import { requireData } from '@/apis/http'
import {
  POST_STATUS,
  type CirclePost,
  type CircleViewer,
  type CirclePostPage,
  type ForumHeader,
} from '@/apis/records/circle'
import { usePagedList, type PagedListState } from '@/composables'
import { getChangedPostFields, onPostChange } from '@/services/posts/changes'
import { parsePosts } from '@/services/posts/post'

interface PostsOptions<F> {
  pageSize?: number
  /** The posts are comments on a lesson. If the user shares one, the link shows the lesson's picture. */
  isUnderLesson?: boolean
  /** Also shows posts that a moderator has hidden. For lists of the user's own posts, which they can still delete. */
  showHidden?: boolean
  /** Read at each reload, and passed to `loadPage`. */
  getFilter?: () => F
  /** With `false`, nothing is loaded before the first `reload`. */
  immediate?: boolean
}

/** A paged list of posts, with what the server sends along. */
export interface Posts extends PagedListState<CirclePost> {
  /** The current user, with their rights in the circle. */
  viewer: Readonly<ShallowRef<CircleViewer | undefined>>
  /** Only for the posts of a forum. */
  forum: Readonly<ShallowRef<ForumHeader | undefined>>
}

/** Loads a list of posts page by page. When a post is changed or deleted on any page of the app, its row is updated. */
export function usePosts<F = undefined>(
  loadPage: (page: { currentPage: number; pageSize: number }, filter: F) => Promise<CirclePostPage>,
  options: PostsOptions<F> = {},
): Posts {
  const { pageSize = 20, isUnderLesson, showHidden, getFilter, immediate } = options
  const viewer = shallowRef<CircleViewer>()
  const forum = shallowRef<ForumHeader>()
  const list = usePagedList<CirclePost, F>({
    size: pageSize,
    getFilter,
    immediate,
    getKey: ({ postId }) => postId,
    isVisible: ({ postStatus }) => showHidden || postStatus !== POST_STATUS.HIDDEN,
    async load({ page: currentPage, filter: currentFilter, isLatest }) {
      const response = requireData(await loadPage({ currentPage, pageSize }, currentFilter))
      if (isLatest()) {
        viewer.value = response.circleUserInfoVo
        forum.value = response.circleForumInfoVo
      }
      return parsePosts(response, isUnderLesson)
    },
  })

  onPostChange((postId, change) => {
    const isListed = list.rows.value.some((post) => post.postId === postId)
    if (!isListed) return
    if (!change.isRemoved) {
      list.updateRow(postId, (post) => getChangedPostFields(change, post))
    } else if (showHidden) {
      // The post was deleted or hidden. A hidden one stays in this list, and only the server knows which it is.
      void list.reload()
    } else {
      list.removeRow(postId)
      // The user can't scroll an empty list to load the posts on its next pages.
      if (!list.rows.value.length) void list.reload()
    }
  })

  return { ...list, viewer, forum }
}
