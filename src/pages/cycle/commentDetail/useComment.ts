import { shallowRef } from 'vue'
import { loadCommentWithReplies } from '@/apis/circle'
import { requireData } from '@/apis/http'
import type { CircleCommentDetail, CircleReply } from '@/apis/records/circleComments'
import { usePagedList } from '@/composables'
import { useContentErrors } from '@/features/circle/comments/useContentErrors'
import { replaceRunningRequest } from '@/features/circle/replaceRunningRequest'
import { usePage } from '@/navigation'

/**
 * The comment that the page shows, and the replies to it. The server sends the comment again with each page of replies.
 */
export function useComment() {
  const { query } = usePage()
  /** Most requests about the comment or its replies need all three ids. */
  const commentIds = {
    commentId: Number(query.commentId) || 0,
    forumId: Number(query.forumId) || 0,
    postId: Number(query.postId) || 0,
  }

  const comment = shallowRef<CircleCommentDetail>()
  const replies = usePagedList<CircleReply>({
    size: 20,
    getKey: ({ replyId }) => replyId,
    async load({ page, size, isLatest }) {
      const response = requireData(await loadCommentWithReplies({ ...commentIds, currentPage: page, pageSize: size }))
      if (isLatest()) comment.value = response // The response to an outdated request must not replace a newer comment.
      return { rows: response.list }
    },
  })
  const contentErrors = useContentErrors('comment', replies)

  /** Changes fields of the comment on screen after the server has accepted the change. */
  function updateComment(changes: Partial<CircleCommentDetail>) {
    comment.value = { ...comment.value!, ...changes }
    replaceRunningRequest(replies) // Its response would bring back the comment as it was before the change.
  }

  return { commentIds, comment, replies, contentErrors, updateComment }
}
export type CommentState = ReturnType<typeof useComment>
