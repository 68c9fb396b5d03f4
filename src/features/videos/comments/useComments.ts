import { shallowRef } from 'vue'
import { RequestError, requireData, toastIfMessageUnreadable } from '@/apis/http'
import { CIRCLE_ERROR, FORUM_ID } from '@/apis/records/circle'
import { COMMENT_SORT, type ShortVideoComment, type ShortVideoCommentPage } from '@/apis/records/videos'
import { shortVideoCommentList } from '@/apis/videos'
import { useAction, usePagedList } from '@/composables'
import { toast } from '@/platform/feedback'
import { moderatePost } from '@/services/posts/moderation'
import { setPostLiked } from '@/services/posts/operations'
import { useHighlight, type Highlight } from './useHighlight'
import { useReplies } from './useReplies'

export interface Comment extends ShortVideoComment {
  /** All replies are shown, not only the first ones. */
  showAll?: boolean
}

export const NEWEST_FIRST = { sortType: COMMENT_SORT.NEWEST_FIRST, text: '倒序' }
export const SORT_OPTIONS = [
  { sortType: COMMENT_SORT.MOST_LIKES, text: '点赞' },
  { sortType: COMMENT_SORT.OLDEST_FIRST, text: '正序' },
  NEWEST_FIRST,
]

const PAGE_SIZE = 30
const MODERATION_MESSAGES = { feature: '精选成功', unfeature: '已取消精选', shield: '已屏蔽该留言' }
export type CommentModeration = keyof typeof MODERATION_MESSAGES

/** The comments on a short video. The server puts the comment with `firstCommentId` first. */
export function useComments(
  videoId: number,
  { firstCommentId, highlight }: { firstCommentId?: number; highlight?: Highlight } = {},
) {
  const sort = shallowRef(SORT_OPTIONS[0])
  /** Contains the number of comments, and what the user may do. */
  const latestResponse = shallowRef<ShortVideoCommentPage>({})
  const list = usePagedList<Comment, number>({
    size: PAGE_SIZE,
    getKey: ({ commentId }) => commentId,
    getFilter: () => sort.value.sortType,
    async load({ page: pageNumber, size: pageSize, filter: sortType, isLatest }) {
      const request = { videoId, sortType, pageNumber, pageSize, commentId: firstCommentId }
      const response = requireData(await shortVideoCommentList(request))
      if (isLatest()) latestResponse.value = response
      return response.shortVideoCommentList ?? []
    },
  })
  const replies = useReplies(list)
  const activeHighlight = useHighlight(highlight, list, replies)

  async function sortBy(newSort: (typeof SORT_OPTIONS)[number]) {
    sort.value = newSort
    await list.reload({ scrollToTop: true })
  }

  /** Removes a comment that the server no longer has. */
  function removeComment({ commentId }: Comment) {
    list.removeRow(commentId)
    if (!list.rows.value.length) void list.reload()
  }

  const getLockKey = ({ commentId }: Comment) => commentId

  const like = useAction(
    async (comment: Comment) => {
      const isLiked = comment.praiseIdentity
      if (isLiked) return
      try {
        await setPostLiked(toPost(comment), true)
        list.updateRow(comment.commentId, { praiseIdentity: true, praiseTotal: (comment.praiseTotal ?? 0) + 1 })
      } catch (error) {
        if (!isCommentGone(error)) throw error
        toastIfMessageUnreadable(error)
        removeComment(comment)
      }
    },
    { getLockKey },
  )

  const moderate = useAction(
    async (comment: Comment, action: CommentModeration) => {
      const { newStatus } = await moderatePost(action, toPost(comment), 'forum')
      if (!newStatus) return // The moderator has canceled the action.
      toast(MODERATION_MESSAGES[action])
      if (action === 'shield') removeComment(comment)
      // `specialIdentity` says whether the comment is featured.
      else list.updateRow(comment.commentId, { specialIdentity: action === 'feature' })
    },
    { getLockKey },
  )

  return { list, latestResponse, sort, sortBy, replies, activeHighlight, removeComment, like, moderate }
}
export type Comments = ReturnType<typeof useComments>

/** Whether a request has failed because the comment was deleted or shielded meanwhile. */
export const isCommentGone = (error: unknown) => error instanceof RequestError && error.code === CIRCLE_ERROR.POST_GONE

/** The server stores each comment as a post in the forum for homework. */
const toPost = ({ commentId, userId = 0 }: Comment) => ({ postId: commentId, userId, forumId: FORUM_ID.HOMEWORK })
