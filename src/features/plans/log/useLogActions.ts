import { planUserLogLike } from '@/apis/plans'
import { LIKE_TYPE, type PlanLogEntry } from '@/apis/records/plans'
import { useAction } from '@/composables'
import { toast } from '@/platform/feedback'
import { getModerationActions, moderatePost, type ModerationAction } from '@/services/posts/moderation'
import { requireLoginAndPhone } from '@/store/gate'
import { useLogComments } from './useLogComments'
import type { PlanLog } from './usePlanLog'

/** Returns what a moderator can do with the post about a check-in. For other users, the list is empty. */
export function getEntryActions({ adminIdentity, goalId, postStatus, picked }: PlanLogEntry): ModerationAction[] {
  if (!adminIdentity) return []
  const isPersonalPlan = Boolean(goalId)
  if (isPersonalPlan) return ['shield']
  const actions = getModerationActions({ postStatus: Number(postStatus), picked: Number(picked) })
  return actions.length ? [...actions, 'shield'] : []
}

/** Likes, comments and moderation in a plan's log. */
export function useLogActions(log: PlanLog, isOutsider: () => boolean) {
  /** Returns whether the user can like and comment. If not, this function has told the user why. */
  function requireMembership(): boolean {
    if (!requireLoginAndPhone()) return false
    if (isOutsider()) {
      toast('您未加入该计划，不支持评论和点赞')
      return false
    }
    return true
  }

  const toggleLike = useAction(
    async ({ id, isPraise: wasLiked, praiseCount = 0 }: PlanLogEntry) => {
      if (!requireMembership()) return
      await planUserLogLike({ id, type: wasLiked ? LIKE_TYPE.UNLIKE : LIKE_TYPE.LIKE })
      const newCount = Math.max(0, praiseCount + (wasLiked ? -1 : 1))
      log.updateRow(id, { isPraise: !wasLiked, praiseCount: newCount })
    },
    { getLockKey: ({ id }) => id },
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

  return { toggleLike, moderate, comments: useLogComments(log, requireMembership) }
}
