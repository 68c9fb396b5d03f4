import { shallowRef } from 'vue'
import { RequestError, requireData, toastIfNotShownYet } from '@/apis/http'
import { CIRCLE_ERROR, FORUM_ID } from '@/apis/records/circle'
import { COMMENT_SORT, type ShortVideoComment, type ShortVideoCommentPage } from '@/apis/records/videos'
import { shortVideoCommentList } from '@/apis/videos'
import { useAction, usePagedList } from '@/composables'
import { toast } from '@/platform/feedback'
import { moderatePost } from '@/services/posts/moderation'
import { setPostLiked } from '@/services/posts/operations'
import { toList } from '@/utils/lists'
import { useHighlightedComment, type HighlightedComment } from './useHighlightedComment'
import { useReplies } from './useReplies'

export interface VideoComment extends ShortVideoComment {
  /** Whether the user has expanded the replies. By default, only the first ones are shown. */
  showAll?: boolean
}

export const NEWEST_FIRST_OPTION = { sortType: COMMENT_SORT.NEWEST_FIRST, text: '倒序' }

/** The first option is the default. */
export const SORT_OPTIONS = [
  { sortType: COMMENT_SORT.MOST_LIKES, text: '点赞' },
  { sortType: COMMENT_SORT.OLDEST_FIRST, text: '正序' },
  NEWEST_FIRST_OPTION,
]

const PAGE_SIZE = 30

/** What moderators can do with a comment. `shield` hides it from everybody. */
export type CommentModeration = 'feature' | 'unfeature' | 'shield'
const SUCCESS_MESSAGES: Record<CommentModeration, string> = {
  feature: '精选成功',
  unfeature: '已取消精选',
  shield: '已屏蔽该留言',
}

interface CommentsOptions {
  /** The server puts this comment first, whatever the order. */
  firstCommentId?: number
  /** Highlights this comment, or a reply to it, once the comments are loaded. */
  initialHighlight?: HighlightedComment
}

/** The list of comments on a short video. The user can sort, like and moderate them. */
export function useComments(videoId: number, { firstCommentId, initialHighlight }: CommentsOptions = {}) {
  const sort = shallowRef(SORT_OPTIONS[0])
  /** The server sends this with each page: the number of comments, and what the user may do. */
  const listInfo = shallowRef<Omit<ShortVideoCommentPage, 'shortVideoCommentList'>>({})
  const list = usePagedList<VideoComment, number>({
    size: PAGE_SIZE,
    getKey: ({ commentId }) => commentId,
    getFilter: () => sort.value.sortType,
    async load({ page: pageNumber, size: pageSize, filter: sortType, isLatest }) {
      const request = { videoId, sortType, pageNumber, pageSize, commentId: firstCommentId }
      const response = requireData(await shortVideoCommentList(request))
      if (isLatest()) listInfo.value = response
      return toList(response.shortVideoCommentList)
    },
  })
  const replies = useReplies(list)
  const highlightedComment = useHighlightedComment(initialHighlight, list, replies)

  async function sortBy(newSort: (typeof SORT_OPTIONS)[number]) {
    sort.value = newSort
    await list.reload({ scrollToTop: true })
  }

  /** Takes a comment off the list after it was deleted or hidden on the server. */
  function removeFromList({ commentId }: VideoComment) {
    list.removeRow(commentId)
    const { commentTotal } = listInfo.value
    if (commentTotal) listInfo.value = { ...listInfo.value, commentTotal: commentTotal - 1 }
    // The server may have more comments on later pages.
    if (!list.rows.value.length) void list.reload()
  }

  /** Makes `useAction` run only one action at a time for each comment. */
  const getLockKey = ({ commentId }: VideoComment) => commentId

  /** Likes a comment. Users can't take back such a like. */
  const like = useAction(
    async (comment: VideoComment) => {
      const isLiked = comment.praiseIdentity
      if (isLiked) return
      try {
        await setPostLiked(toPost(comment), true)
        list.updateRow(comment.commentId, { praiseIdentity: true, praiseTotal: (comment.praiseTotal ?? 0) + 1 })
      } catch (error) {
        if (!isCommentGone(error)) throw error
        toastIfNotShownYet(error) // The request itself has already shown the server's other messages.
        removeFromList(comment)
      }
    },
    { getLockKey },
  )

  const moderate = useAction(
    async (comment: VideoComment, action: CommentModeration) => {
      // 'forum' says where a post is pinned. Comments can't be pinned, so it has no effect here.
      const { changedFields } = await moderatePost(action, toPost(comment), 'forum')
      const wasCanceled = changedFields === undefined
      if (wasCanceled) return
      toast(SUCCESS_MESSAGES[action])
      if (action === 'shield') {
        removeFromList(comment)
      } else {
        const isFeatured = action === 'feature'
        list.updateRow(comment.commentId, { specialIdentity: isFeatured })
      }
    },
    { getLockKey },
  )

  return { list, listInfo, sort, sortBy, replies, highlightedComment, removeFromList, like, moderate }
}
export type Comments = ReturnType<typeof useComments>

/** Whether a request has failed because the comment was deleted or hidden meanwhile. */
export const isCommentGone = (error: unknown) => error instanceof RequestError && error.code === CIRCLE_ERROR.POST_GONE

/** Returns a comment as the post as which the server stores it, in the forum for homework. */
const toPost = ({ commentId, userId = 0 }: VideoComment) => ({
  postId: commentId,
  userId, // The author. 0 if the server hasn't sent their id.
  forumId: FORUM_ID.HOMEWORK,
})
