import { shallowRef, watch } from 'vue'
import { postDetails } from '@/apis/circle'
import { requireData } from '@/apis/http'
import { CIRCLE_ERROR, FORUM_ID, type CircleComment, type CirclePostDetail } from '@/apis/records/circle'
import { usePagedList } from '@/composables'
import { useContentErrors } from '@/features/circle/comments/useContentErrors'
import { onReturn, setTitle, usePage } from '@/navigation'
import { notifyPostChange, onPostChange } from '@/services/posts/changes'
import { setPromoteId } from '@/services/promotion'

/** The post that the page shows, and its comments. The server sends the post again with each page of comments. */
export function usePost() {
  const page = usePage()
  const postId = Number(page.query.postId) || 0
  const practiceHomeId = Number(page.query.practiceHomeId) > 0 ? page.query.practiceHomeId : undefined

  const post = shallowRef<CirclePostDetail>()
  const comments = usePagedList<CircleComment>({
    size: 20,
    getKey: ({ commentId }) => commentId,
    async load({ page: currentPage, size: pageSize, isLatest }) {
      const response = requireData(await postDetails({ postId, currentPage, pageSize, practiceHomeId }))
      if (isLatest()) post.value = response
      return { rows: response.circleCommentList }
    },
  })
  // The user may have written a reply, tipped or studied on another page.
  onReturn(() => comments.reload())

  const contentErrors = useContentErrors('post', comments)
  watch(comments.error, (error) => {
    if (error?.code === CIRCLE_ERROR.POST_GONE) notifyPostChange(postId, { isRemoved: true })
  })
  onPostChange((changedPostId, { removedCommentId }) => {
    if (changedPostId === postId && removedCommentId) comments.removeRow(removedCommentId)
  })

  watch(post, (newPost) => setTitle(newPost?.theForum ?? '', page))
  // The user may buy the lesson that homework is about. The order then names the promoter from the page's address.
  watch(
    post,
    (firstPost) => {
      if (firstPost?.forumId === FORUM_ID.HOMEWORK) setPromoteId(page.query.promoteId)
    },
    { once: true },
  )

  /** Changes fields of the post after the server has accepted a change. */
  function updatePost(changes: Partial<CirclePostDetail>) {
    post.value = { ...post.value!, ...changes }
    // A request that is still running was sent before the change. Its response would undo the change on the screen.
    if (comments.isFetching.value) void comments.reload()
  }

  return { postId, post, comments, contentErrors, updatePost }
}
export type PostState = ReturnType<typeof usePost>
