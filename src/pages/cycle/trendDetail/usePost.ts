import { shallowRef, watch } from 'vue'
import { postDetails } from '@/apis/circle'
import { requireData } from '@/apis/http'
import { CIRCLE_ERROR, FORUM, type CircleComment, type CirclePostDetail } from '@/apis/records/circle'
import { confirmRemoval } from '@/features/circle/comments/removal'
import { READING_MS, useContentErrors } from '@/features/circle/comments/useContentErrors'
import { setFollowing } from '@/features/circle/people'
import { useAction, usePageTimeout, usePagedList } from '@/composables'
import { onReturn, setTitle, usePage } from '@/navigation'
import { deletePost, likePost, moderatePost, type ModerationAction } from '@/services/posts/operations'
import { onPostChange, notifyPostChange } from '@/services/posts/changes'
import { countAfterLike } from '@/services/posts/post'
import { setPromoteId } from '@/services/promotion'
import { goBackOrHome } from '@/services/leavePage'
import { requireLoginAndPhone } from '@/store/gate'

/** The field `attentionType` of a post: how the current user is related to the author. */
export const AUTHOR_RELATION = { SELF: 0, FOLLOWING: 1, NOT_FOLLOWING: 2 } as const
export const DELETE_QUESTION = '帖子/评论删除后将无法恢复'

/** The post that the page shows, and what the user can do with it. Each page of its comments brings the post again. */
export function usePost() {
  const page = usePage()
  const runLater = usePageTimeout()
  const postId = Number(page.query.postId) || 0
  const practiceHomeId = Number(page.query.practiceHomeId) > 0 ? page.query.practiceHomeId : undefined

  const post = shallowRef<CirclePostDetail>()
  const comments = usePagedList<CircleComment>({
    size: 20,
    key: ({ commentId }) => commentId,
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
  watch(
    post,
    (firstPost) => {
      if (firstPost?.forumId === FORUM.HOMEWORK) setPromoteId(page.query.promoteId)
    },
    { once: true },
  )

  function updatePost(changes: Partial<CirclePostDetail>) {
    post.value = { ...post.value!, ...changes }
    // The response to a request from before the change would undo it.
    if (comments.isFetching.value) void comments.reload()
  }

  const toggleLike = useAction(async ({ isLike: wasLiked, postUserId, forumId }: CirclePostDetail) => {
    if (!requireLoginAndPhone()) return
    const isLike = !wasLiked
    await contentErrors.withPageErrors(likePost({ postId, forumId, userId: postUserId }, isLike))
    updatePost({ isLike, praiseCount: countAfterLike(post.value?.praiseCount, post.value?.isLike, isLike) })
  })

  const toggleFollowing = useAction(async ({ attentionType, postUserId }: CirclePostDetail) => {
    if (!requireLoginAndPhone()) return
    const isFollowing = attentionType !== AUTHOR_RELATION.FOLLOWING
    await contentErrors.reloadOnError(setFollowing(postUserId, isFollowing))
    updatePost({ attentionType: isFollowing ? AUTHOR_RELATION.FOLLOWING : AUTHOR_RELATION.NOT_FOLLOWING })
  })

  let isDeleted = false
  const remove = useAction(async ({ forumId }: CirclePostDetail) => {
    if (isDeleted || !requireLoginAndPhone() || !(await confirmRemoval('delete', DELETE_QUESTION))) return
    isDeleted = await deletePost({ postId, forumId })
    if (isDeleted) runLater(READING_MS, goBackOrHome)
  })

  const moderate = useAction(async (action: ModerationAction, { forumId }: CirclePostDetail) => {
    const { newStatus } = await moderatePost(action, { postId, forumId }, 'forum')
    if (!newStatus) return
    if (action === 'shield') runLater(0, goBackOrHome)
    else await comments.reload()
  })

  return { postId, post, comments, contentErrors, updatePost, toggleLike, toggleFollowing, remove, moderate }
}
export type OpenPost = ReturnType<typeof usePost>
