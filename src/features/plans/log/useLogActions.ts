import { computed, reactive, shallowRef } from 'vue'
import { planUserLogComment, planUserLogLike } from '@/apis/activity'
import { untold } from '@/apis/http'
import type { PlanLogEntry } from '@/apis/records/plans'
import { useAction } from '@/habits'
import { toast } from '@/platform/feedback'
import { moderatePost, moderationOf, type Moderation } from '@/services/posts/operations'
import { passGate } from '@/store/gate'
import { session } from '@/store/session'
import type { Log } from './useLog'

/** What a moderator may do with an entry's post. */
export function menuOf({ adminIdentity, goalId, postStatus, picked }: PlanLogEntry): Moderation[] {
  if (!adminIdentity) return []
  if (goalId) return ['shield']
  const fitting = moderationOf({ postStatus: Number(postStatus), picked: Number(picked) })
  return fitting.length ? [...fitting, 'shield'] : []
}

function useComments(log: Log, mayAnswer: () => boolean) {
  const target = shallowRef<{ id: number; placeholder: string }>()
  /** A text stays with its entry until the server has taken it. */
  const texts = reactive(new Map<number, string>())
  const text = computed({
    get: () => (target.value && texts.get(target.value.id)) ?? '',
    set: (now) => target.value && texts.set(target.value.id, now),
  })

  function open({ id, nickname = '' }: PlanLogEntry) {
    if (mayAnswer()) target.value = { id, placeholder: `回复@${nickname}` }
  }
  function close() {
    target.value = undefined
  }

  const send = useAction(async () => {
    const id = target.value?.id
    const content = text.value.trim()
    if (id === undefined || !content) return
    await planUserLogComment({ id, content })
    texts.delete(id)
    log.update(id, (row) => ({
      ...row,
      commentCount: (row.commentCount ?? 0) + 1,
      planCommentVOList: [{ nickname: session.userinfo.nickName, content }, ...(row.planCommentVOList ?? [])],
    }))
    if (target.value?.id === id) close()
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
