import { onScopeDispose, ref, shallowRef, watch } from 'vue'
import { deleteCircleReply, newShortVideoReplyList, shortVideoCommentList } from '@/apis/circle'
import { RequestError, required, tellIfWordless } from '@/apis/http'
import type { ShortVideoComment, ShortVideoCommentPage, ShortVideoReply } from '@/apis/records/videos'
import { useAction, useHandIn, usePaged } from '@/habits'
import { toast } from '@/platform/feedback'
import { likePost, moderatePost } from '@/services/posts/operations'
import { CIRCLE_CODE, FORUM } from '@/services/posts/post'

export interface Comment extends ShortVideoComment {
  /** All its replies are shown. */
  showAll?: boolean
}

/** The comment, or the reply to it, that a message spoke of. */
export interface Highlight {
  commentId: number
  replyId?: number
}
export interface HandedComment extends Highlight {
  videoId: number
}

export const NEWEST = { sortType: 3, text: '倒序' }
export const SORTS = [{ sortType: 1, text: '点赞' }, { sortType: 2, text: '正序' }, NEWEST]
export const FOLDED_REPLIES = 2
const PAGE_SIZE = 30
const HIGHLIGHT_MS = 2200
const REMOVAL = { OWN: 0, SHIELD: 1 }
export const isGone = (error: unknown) => error instanceof RequestError && error.code === CIRCLE_CODE.POST_GONE

const MODERATED = { feature: '精选成功', unfeature: '已取消精选', shield: '已屏蔽该留言' }
export type CommentModeration = keyof typeof MODERATED

/** A comment is a post of the homework forum. */
const postOf = ({ commentId, userId = 0 }: Comment) => ({ postId: commentId, userId, forumId: FORUM.HOMEWORK })

/** The comments under one video. The server puts the one of `firstId` in front. */
export function useComments(videoId: number, { firstId, highlight }: { firstId?: number; highlight?: Highlight } = {}) {
  const sort = shallowRef(SORTS[0])
  const about = shallowRef<ShortVideoCommentPage>({})
  const list = usePaged<Comment, number>({
    size: PAGE_SIZE,
    key: ({ commentId }) => commentId,
    filter: () => sort.value.sortType,
    async load({ page: pageNumber, size: pageSize, filter: sortType, isLatest }) {
      const answer = required(
        await shortVideoCommentList({ videoId, sortType, pageNumber, pageSize, commentId: firstId }),
      )
      if (isLatest()) about.value = answer
      return answer.shortVideoCommentList ?? []
    },
  })

  async function loadReplies(commentId: number, change: Partial<Comment> = {}) {
    const replies = (await newShortVideoReplyList({ commentId })) ?? []
    list.update(commentId, ({ showAll = false }) => {
      const now = { showAll, ...change, replyTotal: replies.length }
      return { ...now, shortVideoReplyList: now.showAll ? replies : replies.slice(0, FOLDED_REPLIES) }
    })
  }
  const refreshReplies = ({ commentId }: Pick<Comment, 'commentId'>) => loadReplies(commentId).catch(() => undefined)
  const row = ({ commentId }: Comment) => commentId
  const toggleReplies = useAction(
    async ({ commentId, showAll, shortVideoReplyList }: Comment) => {
      if (!showAll) await loadReplies(commentId, { showAll: true })
      else
        list.update(commentId, { showAll: false, shortVideoReplyList: shortVideoReplyList?.slice(0, FOLDED_REPLIES) })
    },
    { row },
  )

  // Counted from the comments' arrival: on a slow network the time would be over before anybody saw it.
  const lit = ref(highlight)
  let fade: ReturnType<typeof setTimeout> | undefined
  async function lightUp([first]: Comment[]) {
    if (first) await toggleReplies(first)
    fade = setTimeout(() => {
      lit.value = undefined
    }, HIGHLIGHT_MS)
  }
  if (highlight) watch(list.rows, lightUp, { once: true })
  onScopeDispose(() => clearTimeout(fade))

  function hide({ commentId }: Comment) {
    list.remove(commentId)
    if (!list.rows.value.length) void list.reload()
  }

  return {
    list,
    about,
    sort,
    lit,
    hide,
    toggleReplies,
    refreshReplies,
    async sortBy(chosen: (typeof SORTS)[number]) {
      sort.value = chosen
      await list.reload({ toTop: true })
    },
    like: useAction(
      async (comment: Comment) => {
        if (comment.praiseIdentity) return
        try {
          await likePost(postOf(comment), true)
          list.update(comment.commentId, { praiseIdentity: true, praiseTotal: (comment.praiseTotal ?? 0) + 1 })
        } catch (error) {
          if (!isGone(error)) throw error
          tellIfWordless(error)
          hide(comment)
        }
      },
      { row },
    ),
    moderate: useAction(
      async (comment: Comment, what: CommentModeration) => {
        if (!(await moderatePost(what, postOf(comment), 'forum')).now) return
        toast(MODERATED[what])
        if (what === 'shield') hide(comment)
        else list.update(comment.commentId, { specialIdentity: what === 'feature' })
      },
      { row },
    ),
    removeReply: useHandIn({
      row: ({ replyId }: ShortVideoReply) => replyId,
      verb: '删除',
      single: true,
      send: ({ replyId, selfIdentity }: ShortVideoReply, signal) =>
        deleteCircleReply({ commentId: replyId, type: selfIdentity ? REMOVAL.OWN : REMOVAL.SHIELD }, { signal }),
      async arrived({ replyId, commentId }) {
        const left = await newShortVideoReplyList({ commentId })
        return left ? !left.some((one) => String(one.replyId) === String(replyId)) : undefined
      },
      done({ commentId, replyId }) {
        list.update(commentId, (comment) => ({
          replyTotal: Math.max(0, (comment.replyTotal ?? 0) - 1),
          shortVideoReplyList: comment.shortVideoReplyList?.filter((one) => one.replyId !== replyId),
        }))
        return refreshReplies({ commentId })
      },
    }),
  }
}
export type Comments = ReturnType<typeof useComments>
