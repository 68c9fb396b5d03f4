import { computed, shallowRef, watch } from 'vue'
import { postDetails } from '@/apis/circle'
import { requireData } from '@/apis/http'
import { CIRCLE_ERROR, FORUM_ID, type CirclePostDetail } from '@/apis/records/circle'
import type { CircleComment } from '@/apis/records/circleComments'
import { usePagedList } from '@/composables'
import { useContentErrors } from '@/features/circle/comments/useContentErrors'
import { replaceRunningRequest } from '@/features/circle/replaceRunningRequest'
import { onReturn, setTitle, usePage } from '@/navigation'
import { notifyPostChange, onPostChange } from '@/services/posts/changes'
import { setPromoter } from '@/services/promotion'

/** The post that the page shows, and its comments. The server sends the post again with each page of comments. */
export function usePost() {
  const page = usePage()
  const postId = Number(page.query.postId) || 0
  /** The homework that the post belongs to. Only in links for teachers who review the homework of a practical class. */
  const practiceHomeworkId = Number(page.query.practiceHomeId) || undefined

  const post = shallowRef<CirclePostDetail>()
  const asksForHelp = computed(() => Number(post.value?.forHelp) === 1)
  const comments = usePagedList<CircleComment>({
    size: 20,
    getKey: ({ commentId }) => commentId,
    async load({ page: currentPage, size: pageSize, isLatest }) {
      const response = requireData(
        await postDetails({ postId, currentPage, pageSize, practiceHomeId: practiceHomeworkId }),
      )
      if (isLatest()) post.value = response // The response to an outdated request must not replace a newer post.
      return { rows: response.circleCommentList }
    },
  })
  // On other pages, the user may have replied to a comment or given a tip.
  onReturn(() => comments.reload())

  const contentErrors = useContentErrors('post', comments)
  // Lists on other pages may still show the post, and remove it then.
  watch(comments.error, (error) => {
    if (error?.code === CIRCLE_ERROR.POST_GONE) notifyPostChange(postId, { isRemoved: true })
  })
  // The user has removed a comment, here or on the comment's own page. It disappears even if the reload fails.
  onPostChange((changedPostId, { removedCommentId }) => {
    if (changedPostId === postId && removedCommentId) comments.removeRow(removedCommentId)
  })

  watch(post, (newPost) => setTitle(newPost?.theForum ?? '', page))

  /** A shared link to homework contains the id of the promoter, the user who has shared it. */
  function setPromoterOfHomework(loadedPost: CirclePostDetail | undefined) {
    if (loadedPost?.forumId === FORUM_ID.HOMEWORK) setPromoter(page.query.promoteId)
  }
  watch(post, setPromoterOfHomework, { once: true })

  /** Changes fields of the post on screen after the server has accepted the change. */
  function updatePost(changes: Partial<CirclePostDetail>) {
    post.value = { ...post.value!, ...changes }
    replaceRunningRequest(comments) // Its response would bring back the post as it was before the change.
  }

  return { postId, post, asksForHelp, comments, contentErrors, updatePost }
}
export type PostState = ReturnType<typeof usePost>
