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
  /**
   * Whether the posts are messages below a lesson. If so, a shared post without a picture of its own shows the lesson's
   * picture.
   */
  areLessonMessages?: boolean
  /**
   * If true, the list also shows posts that a moderator has hidden. For the list of the user's own posts, so that they
   * can still delete them.
   */
  showHidden?: boolean
  /** Read at each reload, and passed to `loadPage`. */
  getFilter?: () => F
  /** With `false`, nothing is loaded before the first `reload`. */
  immediate?: boolean
}

/** A paged list of posts, and what the server sends about the user and the forum in the same response. */
export interface Posts extends PagedListState<CirclePost> {
  /** The current user, with their rights in the circle. */
  viewer: Readonly<ShallowRef<CircleViewer | undefined>>
  /** Undefined unless the list shows the posts of a single forum. */
  forum: Readonly<ShallowRef<ForumHeader | undefined>>
}

/** Loads a list of posts page by page. When a post is changed or deleted on any page of the app, its row is updated. */
export function usePosts<F = undefined>(
  loadPage: (page: { currentPage: number; pageSize: number }, filter: F) => Promise<CirclePostPage>,
  options: PostsOptions<F> = {},
): Posts {
  const { pageSize = 20, areLessonMessages, showHidden, getFilter, immediate } = options
  const viewer = shallowRef<CircleViewer>()
  const forum = shallowRef<ForumHeader>()
  const list = usePagedList<CirclePost, F>({
    size: pageSize,
    getFilter,
    immediate,
    getKey: ({ postId }) => postId,
    isVisible: ({ postStatus }) => showHidden || postStatus !== POST_STATUS.HIDDEN,
    async load({ page, filter, isLatest }) {
      const response = requireData(await loadPage({ currentPage: page, pageSize }, filter))
      if (isLatest()) {
        viewer.value = response.circleUserInfoVo
        forum.value = response.circleForumInfoVo
      }
      return parsePosts(response, areLessonMessages)
    },
  })

  onPostChange((postId, change) => {
    const isListed = list.rows.value.some((post) => post.postId === postId)
    if (!isListed) return

    if (!change.isRemoved) {
      list.updateRow(postId, (post) => getChangedPostFields(change, post))
      return
    }
    if (showHidden) {
      // `isRemoved` means deleted or hidden. Only the server knows which, and a hidden post stays in this list.
      void list.reload()
      return
    }
    list.removeRow(postId)
    // The user can't scroll an empty list to load its next page.
    if (!list.rows.value.length) void list.reload()
  })

  return { ...list, viewer, forum }
}
