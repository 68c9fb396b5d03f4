import { planUserLogComment, planUserLogLike } from '@/apis/activity'
import { untold } from '@/apis/http'
import type { PlanLogEntry } from '@/apis/records/plans'
import { useUnsent } from '@/features/circle/comments/useUnsent'
import { useAction } from '@/habits'
import { toast } from '@/platform/feedback'
import { moderatePost, moderationOf, type Moderation } from '@/services/posts/operations'
import { passGate } from '@/store/gate'
import { ownName } from '@/store/session'
import type { Log } from './useLog'

/** What a moderator may do with an entry's post. */
export function menuOf({ adminIdentity, goalId, postStatus, picked }: PlanLogEntry): Moderation[] {
  if (!adminIdentity) return []
  if (goalId) return ['shield']
  const fitting = moderationOf({ postStatus: Number(postStatus), picked: Number(picked) })
  return fitting.length ? [...fitting, 'shield'] : []
}

function useComments(log: Log, mayAnswer: () => boolean) {
  const { target, text, close, closeFor, taken } = useUnsent<{ id: number; placeholder: string }>(({ id }) => id)

  function open({ id, nickname = '' }: PlanLogEntry) {
    if (mayAnswer()) target.value = { id, placeholder: `回复@${nickname}` }
  }

  const send = useAction(async () => {
    const to = target.value
    const content = text.value.trim()
    if (!to || !content) return
    await planUserLogComment({ id: to.id, content })
    taken(to)
    log.update(to.id, (row) => ({
      ...row,
      commentCount: (row.commentCount ?? 0) + 1,
      planCommentVOList: [{ nickname: ownName(), content }, ...(row.planCommentVOList ?? [])],
    }))
    closeFor(to)
  })

  return { target, text, open, close, send }
}

/** Likes, comments and moderation in a log. */
export function useLogActions(log: Log, isOutsider: () => boolean) {
  function mayAnswer() {
    if (!passGate()) return false
    if (isOutsider()) toast('您未加入该计划，不支持评论和点赞')
    return !isOutsider()
  }

  // One request an entry: a slow one mustn't swallow the like of the next.
  const liking = new Set<number>()
  async function like({ id, isPraise, praiseCount = 0 }: PlanLogEntry) {
    if (liking.has(id) || !mayAnswer()) return
    liking.add(id)
    try {
      await planUserLogLike({ id, type: isPraise ? 1 : 0 })
      log.update(id, { isPraise: !isPraise, praiseCount: Math.max(0, praiseCount + (isPraise ? -1 : 1)) })
    } catch (error) {
      toast(untold(error))
    } finally {
      liking.delete(id)
    }
  }

  const moderate = useAction(async (what: Moderation, { postId = 0, forumId = 0 }: PlanLogEntry) => {
    try {
      const { now, replaced } = await moderatePost(what, { postId, forumId }, 'forum')
      if (now) void log.reload({ toTop: replaced })
    } catch (error) {
      void log.reload()
      throw error
    }
  })

  return { like, moderate, comments: useComments(log, mayAnswer) }
}
