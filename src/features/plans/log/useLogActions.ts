import { computed, shallowRef } from 'vue'
import { planUserLogComment, planUserLogLike } from '@/apis/activity'
import { requireData } from '@/apis/http'
import type { PlanLogEntry } from '@/apis/records/plans'
import { detectNewRow, useAction, useTextSubmission } from '@/composables'
import { toast } from '@/platform/feedback'
import { moderatePost, getModerationActions, type ModerationAction } from '@/services/posts/operations'
import { requireLoginAndPhone } from '@/store/gate'
import { getUserName } from '@/store/session'
import { toList } from '@/utils/lists'
import { isSameText } from '@/utils/text'
import type { PlanLog } from './usePlanLog'

/** The server's codes for a change to a like. */
const LIKE_TYPE = { LIKE: 0, UNLIKE: 1 }

/** What a moderator can do with the post of a check-in. For other users, there is nothing. */
export function getEntryActions({ adminIdentity, goalId, postStatus, picked }: PlanLogEntry): ModerationAction[] {
  if (!adminIdentity) return []
  // Posts about personal plans are neither pinned nor featured.
  if (goalId) return ['shield']
  const actions = getModerationActions({ postStatus: Number(postStatus), picked: Number(picked) })
  return actions.length ? [...actions, 'shield'] : []
}

/** Likes, comments and moderation in a plan's log. */
export function useLogActions(log: PlanLog, isOutsider: () => boolean) {
  /** Answers whether the user may like and comment. If not, they have been told why. */
  function requireMember(): boolean {
    if (!requireLoginAndPhone()) return false
    if (isOutsider()) {
      toast('您未加入该计划，不支持评论和点赞')
      return false
    }
    return true
  }

  const toggleLike = useAction(
    async ({ id, isPraise, praiseCount = 0 }: PlanLogEntry) => {
      if (!requireMember()) return
      await planUserLogLike({ id, type: isPraise ? LIKE_TYPE.UNLIKE : LIKE_TYPE.LIKE })
      const newCount = Math.max(0, praiseCount + (isPraise ? -1 : 1))
      log.updateRow(id, { isPraise: !isPraise, praiseCount: newCount })
    },
    { lockKey: ({ id }) => id },
  )

  const moderate = useAction(async (action: ModerationAction, { postId = 0, forumId = 0 }: PlanLogEntry) => {
    try {
      const { newStatus, hasReplacedPost } = await moderatePost(action, { postId, forumId }, 'forum')
      if (newStatus) void log.reload({ scrollToTop: hasReplacedPost })
    } catch (error) {
      void log.reload()
      throw error
    }
  })

  return { toggleLike, moderate, comments: useComments(log, requireMember) }
}

/** The sheet in which the user comments on an entry. */
function useComments(log: PlanLog, requireMember: () => boolean) {
  /** The entry that the user is commenting on. `undefined` while the sheet is closed. */
  const commentedEntry = shallowRef<PlanLogEntry>()

  const writer = useTextSubmission({
    verb: '发送',
    getDraftKey: () => commentedEntry.value && `checkInComment:${commentedEntry.value.id}`,
    receiptCheck: detectNewRow({
      getRowsBefore: () => toList(commentedEntry.value!.planCommentVOList),
      fetchRows: async () => toList(requireData(await log.fetchEntry(commentedEntry.value!.id)).planCommentVOList),
      matches: ({ nickname, content }, text: string) =>
        isSameText(nickname, getUserName()) && isSameText(content, text),
    }),
    send: (content, signal) => planUserLogComment({ id: commentedEntry.value!.id, content }, { signal }),
    onSuccess(content) {
      const { id } = commentedEntry.value!
      close()
      log.updateRow(id, (row) => ({
        commentCount: (row.commentCount ?? 0) + 1,
        planCommentVOList: [{ nickname: getUserName(), content }, ...(row.planCommentVOList ?? [])],
      }))
    },
  })

  function open(entry: PlanLogEntry) {
    if (requireMember()) commentedEntry.value = entry
  }
  function close() {
    commentedEntry.value = undefined
  }

  const commentBoxProps = computed(() => ({
    show: Boolean(commentedEntry.value),
    placeholder: `回复@${commentedEntry.value?.nickname ?? ''}`,
    writer,
  }))
  return { commentBoxProps, open, close }
}
