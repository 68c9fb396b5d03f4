import { shallowRef } from 'vue'
import { commentDetail } from '@/apis/circle'
import { requireData } from '@/apis/http'
import type { CircleCommentDetail, CircleReply } from '@/apis/records/circle'
import { usePagedList } from '@/composables'
import { useContentErrors } from '@/features/circle/comments/useContentErrors'
import { usePage } from '@/navigation'

/**
 * The comment that the page shows, and the replies to it. The server sends the comment again with each page of replies.
 */
export function useComment() {
  const { query } = usePage()
  /** Most requests about the comment or its replies need all three. */
  const ids = {
    commentId: Number(query.commentId) || 0,
    forumId: Number(query.forumId) || 0,
    postId: Number(query.postId) || 0,
  }

  const comment = shallowRef<CircleCommentDetail>()
  const replies = usePagedList<CircleReply>({
    size: 20,
    getKey: ({ replyId }) => replyId,
    async load({ page, size, isLatest }) {
      const response = requireData(await commentDetail({ ...ids, currentPage: page, pageSize: size }))
      if (isLatest()) comment.value = response
      return { rows: response.list }
    },
  })
  const contentErrors = useContentErrors('replies', replies)

  /** Changes fields of the comment after the server has accepted a change. */
  function updateComment(changes: Partial<CircleCommentDetail>) {
    comment.value = { ...comment.value!, ...changes }
    // A request that is still running was sent before the change. Its response would undo the change on the screen.
    if (replies.isFetching.value) void replies.reload()
  }

  return { ids, comment, replies, contentErrors, updateComment }
}
export type CommentState = ReturnType<typeof useComment>
