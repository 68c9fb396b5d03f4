import { CIRCLE_ERROR, FORUM } from '@/apis/records/circle'
import { onScopeDispose, ref, shallowRef, watch } from 'vue'
import { deleteCircleReply, newShortVideoReplyList, shortVideoCommentList } from '@/apis/circle'
import { RequestError, requireData, toastIfMessageEmpty } from '@/apis/http'
import type { ShortVideoComment, ShortVideoCommentPage, ShortVideoReply } from '@/apis/records/videos'
import { useAction, useSubmission, usePagedList } from '@/composables'
import { toast } from '@/platform/feedback'
import { likePost, moderatePost } from '@/services/posts/operations'

export interface Comment extends ShortVideoComment {
  /** All replies are shown, not only the first ones. */
  showAll?: boolean
}

/** The comment, or the reply to it, that is marked for a moment because a notification has led the user to it. */
export interface Highlight {
  commentId: number
  replyId?: number
}
export interface InitialComment extends Highlight {
  videoId: number
}

export const NEWEST_FIRST = { sortType: 3, text: '倒序' }
export const SORT_OPTIONS = [{ sortType: 1, text: '点赞' }, { sortType: 2, text: '正序' }, NEWEST_FIRST]
/** The number of replies that are shown under a comment until the user expands them. */
export const COLLAPSED_REPLY_COUNT = 2

const PAGE_SIZE = 30
const HIGHLIGHT_MS = 2200
const REPLY_REMOVAL = { DELETE_OWN: 0, SHIELD: 1 }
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
    key: ({ commentId }) => commentId,
    filter: () => sort.value.sortType,
    async load({ page: pageNumber, size: pageSize, filter: sortType, isLatest }) {
      const request = { videoId, sortType, pageNumber, pageSize, commentId: firstCommentId }
      const response = requireData(await shortVideoCommentList(request))
      if (isLatest()) latestResponse.value = response
      return response.shortVideoCommentList ?? []
    },
  })
  const lockKey = ({ commentId }: Comment) => commentId

  async function sortBy(newSort: (typeof SORT_OPTIONS)[number]) {
    sort.value = newSort
    await list.reload({ scrollToTop: true })
  }

  function removeComment({ commentId }: Comment) {
    list.removeRow(commentId)
    if (!list.rows.value.length) void list.reload()
  }

  /** Loads the replies to a comment. `change` can expand them at the same time. */
  async function loadReplies(commentId: number, change: Pick<Comment, 'showAll'> = {}) {
    const replies = (await newShortVideoReplyList({ commentId })) ?? []
    list.updateRow(commentId, (comment) => {
      const { showAll = false } = { ...comment, ...change }
      const shownReplies = showAll ? replies : replies.slice(0, COLLAPSED_REPLY_COUNT)
      return { showAll, replyTotal: replies.length, shortVideoReplyList: shownReplies }
    })
  }
  /** The replies on screen stay if this fails. */
  const refreshReplies = ({ commentId }: Pick<Comment, 'commentId'>) => loadReplies(commentId).catch(() => undefined)

  const toggleReplies = useAction(
    async ({ commentId, showAll, shortVideoReplyList }: Comment) => {
      if (showAll) {
        const shownReplies = shortVideoReplyList?.slice(0, COLLAPSED_REPLY_COUNT)
        list.updateRow(commentId, { showAll: false, shortVideoReplyList: shownReplies })
      } else {
        await loadReplies(commentId, { showAll: true })
      }
    },
    { lockKey },
  )

  const activeHighlight = ref(highlight)
  let highlightTimer: ReturnType<typeof setTimeout> | undefined
  /** The time starts only now, because on a slow connection it could be over before the comments appear. */
  async function showHighlight([highlightedComment]: Comment[]) {
    if (highlightedComment) await toggleReplies(highlightedComment)
    highlightTimer = setTimeout(() => {
      activeHighlight.value = undefined
    }, HIGHLIGHT_MS)
  }
  if (highlight) watch(list.rows, showHighlight, { once: true })
  onScopeDispose(() => clearTimeout(highlightTimer))

  const like = useAction(
    async (comment: Comment) => {
      if (comment.praiseIdentity) return
      try {
        await likePost(toPost(comment), true)
        list.updateRow(comment.commentId, { praiseIdentity: true, praiseTotal: (comment.praiseTotal ?? 0) + 1 })
      } catch (error) {
        if (!isCommentGone(error)) throw error
        toastIfMessageEmpty(error)
        removeComment(comment)
      }
    },
    { lockKey },
  )

  const moderate = useAction(
    async (comment: Comment, action: CommentModeration) => {
      const { newStatus } = await moderatePost(action, toPost(comment), 'forum')
      if (!newStatus) return // The moderator has cancelled the action.
      toast(MODERATION_MESSAGES[action])
      if (action === 'shield') removeComment(comment)
      else list.updateRow(comment.commentId, { specialIdentity: action === 'feature' })
    },
    { lockKey },
  )

  /** Deletes the user's own reply. For moderators, it shields the replies of others. */
  const removeReply = useSubmission({
    lockKey: ({ replyId }: ShortVideoReply) => replyId,
    verb: '删除',
    isUnique: true,
    send({ replyId, selfIdentity }: ShortVideoReply, signal) {
      const type = selfIdentity ? REPLY_REMOVAL.DELETE_OWN : REPLY_REMOVAL.SHIELD
      return deleteCircleReply({ commentId: replyId, type }, { signal })
    },
    receiptCheck: {
      async wasReceived({ replyId, commentId }) {
        const remainingReplies = await newShortVideoReplyList({ commentId })
        if (!remainingReplies) return 'unknown'
        return !remainingReplies.some((reply) => String(reply.replyId) === String(replyId))
      },
    },
    onSuccess({ commentId, replyId }) {
      list.updateRow(commentId, ({ replyTotal = 0, shortVideoReplyList }) => ({
        replyTotal: Math.max(0, replyTotal - 1),
        shortVideoReplyList: shortVideoReplyList?.filter((reply) => reply.replyId !== replyId),
      }))
      return refreshReplies({ commentId })
    },
  })

  return {
    list,
    latestResponse,
    sort,
    sortBy,
    activeHighlight,
    removeComment,
    toggleReplies,
    refreshReplies,
    like,
    moderate,
    removeReply,
  }
}
export type Comments = ReturnType<typeof useComments>

/** The comment was deleted or shielded meanwhile. */
export const isCommentGone = (error: unknown) => error instanceof RequestError && error.code === CIRCLE_ERROR.POST_GONE

/** The server stores each comment as a post in the forum for homework. */
const toPost = ({ commentId, userId = 0 }: Comment) => ({ postId: commentId, userId, forumId: FORUM.HOMEWORK })
