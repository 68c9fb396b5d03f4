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
  size?: number
  /** The posts are comments on a lesson. They are shared with the lesson's picture. */
  isUnderLesson?: boolean
  /** Includes posts that a moderator has hidden. Users see their own hidden posts, and can delete them. */
  includeHidden?: boolean
  /** Read at each reload, and passed to `loadPage`. */
  getFilter?: () => F
  immediate?: boolean
}

/** A paged list of posts, with what the server sends along. */
export interface Posts extends PagedListState<CirclePost> {
  viewer: Readonly<ShallowRef<CircleViewer | undefined>>
  /** Only for the posts of a forum. */
  forum: Readonly<ShallowRef<ForumHeader | undefined>>
}

/** Loads a list of posts page by page. When a post is changed or deleted on any page of the app, its row is updated. */
export function usePosts<F = undefined>(
  loadPage: (page: { currentPage: number; pageSize: number }, filter: F) => Promise<CirclePostPage>,
  options: PostsOptions<F> = {},
): Posts {
  const { size = 20, isUnderLesson, includeHidden, getFilter, immediate } = options
  const viewer = shallowRef<CircleViewer>()
  const forum = shallowRef<ForumHeader>()
  const list = usePagedList<CirclePost, F>({
    size,
    getFilter,
    immediate,
    getKey: ({ postId }) => postId,
    isVisible: ({ postStatus }) => includeHidden || postStatus !== POST_STATUS.HIDDEN,
    async load({ page, size: pageSize, filter: currentFilter, isLatest }) {
      const response = requireData(await loadPage({ currentPage: page, pageSize }, currentFilter))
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
    if (!change.isRemoved) return list.updateRow(postId, (post) => getChangedPostFields(change, post))
    // "Removed" includes hidden posts, which a list with `includeHidden` still shows. Only the server knows which it
    // is.
    if (!includeHidden) list.removeRow(postId)
    if (includeHidden || !list.rows.value.length) void list.reload()
  })

  return { ...list, viewer, forum }
}
