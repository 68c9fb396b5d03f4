import { planUserLogLike } from '@/apis/plans'
import { LIKE_TYPE, type PlanCheckIn } from '@/apis/records/plans'
import { useAction } from '@/composables'
import { toast } from '@/platform/feedback'
import { getModerationActions, moderatePost, type ModerationAction } from '@/services/posts/moderation'
import { requireLoginAndPhoneNumber } from '@/store/gate'
import { useLogComments } from './useLogComments'
import type { PlanLog } from './usePlanLog'

/** A moderator pins a check-in to the top of its forum, not of the whole learning circle. */
const PIN_SCOPE = 'forum'

/** Returns what a moderator can do with the post about a check-in. For other users, the list is empty. */
export function getEntryActions({ adminIdentity, goalId, postStatus, picked }: PlanCheckIn): ModerationAction[] {
  if (!adminIdentity) return []
  // The server only sends a `goalId` for personal plans. Posts about these can neither be pinned nor featured.
  const isPersonalPlan = Boolean(goalId)
  if (isPersonalPlan) return ['shield']
  const actions = getModerationActions({ postStatus: Number(postStatus), picked: Number(picked) })
  // There are no actions if the post is hidden already, or if the check-in wasn't posted. Then it can't be shielded.
  if (actions.length === 0) return []
  return [...actions, 'shield']
}

/** Likes, comments and moderation in a plan's log. */
export function useLogActions(log: PlanLog, isOutsider: () => boolean) {
  /** Returns whether the user may like and comment. If not, tells the user why, or opens the login. */
  function requireMembership(): boolean {
    if (!requireLoginAndPhoneNumber()) return false
    if (isOutsider()) {
      toast('您未加入该计划，不支持评论和点赞')
      return false
    }
    return true
  }

  const toggleLike = useAction(
    async ({ id, isPraise: wasLiked, praiseCount = 0 }: PlanCheckIn) => {
      if (!requireMembership()) return
      await planUserLogLike({ id, type: wasLiked ? LIKE_TYPE.UNLIKE : LIKE_TYPE.LIKE })
      const newCount = Math.max(0, praiseCount + (wasLiked ? -1 : 1))
      log.updateRow(id, { isPraise: !wasLiked, praiseCount: newCount })
    },
    { getLockKey: ({ id }) => id },
  )

  /** Carries out one of the actions from `getEntryActions`. Only entries with a post have any. */
  const moderate = useAction(async (action: ModerationAction, { postId, forumId }: PlanCheckIn) => {
    const post = { postId: postId!, forumId: forumId! }
    try {
      const { changedFields, hasReplacedPost } = await moderatePost(action, post, PIN_SCOPE)
      const wasCanceled = changedFields === undefined
      if (!wasCanceled) void log.reload({ scrollToTop: hasReplacedPost })
    } catch (error) {
      // The post may have changed since the log was loaded, so that the action is no longer possible.
      void log.reload()
      throw error
    }
  })

  const comments = useLogComments(log, requireMembership)
  return { toggleLike, moderate, comments }
}
