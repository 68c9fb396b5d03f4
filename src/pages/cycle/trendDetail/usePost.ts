import { shallowRef, watch } from 'vue'
import { postDetails } from '@/apis/circle'
import { requireData } from '@/apis/http'
import { CIRCLE_ERROR, FORUM_ID, type CirclePostDetail } from '@/apis/records/circle'
import type { CircleComment } from '@/apis/records/circleComments'
import { usePagedList } from '@/composables'
import { useContentErrors } from '@/features/circle/comments/useContentErrors'
import { replaceRunningRequest } from '@/features/circle/replaceRunningRequest'
import { onReturn, setTitle, usePage } from '@/navigation'
import { notifyPostChange, onPostChange } from '@/services/posts/changes'
import { setPromoteId } from '@/services/promotion'

/** The post that the page shows, and its comments. The server sends the post again with each page of comments. */
export function usePost() {
  const page = usePage()
  const postId = Number(page.query.postId) || 0
  /** Only for teachers who review homework of a practical class: the id of the homework to which the post belongs. */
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
  // On other pages, the user may have replied to a comment or paid for a tip.
  onReturn(() => comments.reload())

  const contentErrors = useContentErrors('post', comments)
  watch(comments.error, (error) => {
    if (error?.code === CIRCLE_ERROR.POST_GONE) notifyPostChange(postId, { isRemoved: true })
  })
  // The user may have removed a comment on the comment's own page.
  onPostChange((changedPostId, { removedCommentId }) => {
    if (changedPostId === postId && removedCommentId) comments.removeRow(removedCommentId)
  })

  watch(post, (newPost) => setTitle(newPost?.theForum ?? '', page))

  /** A shared link to homework contains the id of the promoter, the user who has shared it. */
  function setPromoterOfHomework(loadedPost: CirclePostDetail | undefined) {
    if (loadedPost?.forumId === FORUM_ID.HOMEWORK) setPromoteId(page.query.promoteId)
  }
  watch(post, setPromoterOfHomework, { once: true })

  /** Changes fields of the post on screen after the server has accepted the change. */
  function updatePost(changes: Partial<CirclePostDetail>) {
    post.value = { ...post.value!, ...changes }
    replaceRunningRequest(comments)
  }

  return { postId, post, comments, contentErrors, updatePost }
}
export type PostState = ReturnType<typeof usePost>
