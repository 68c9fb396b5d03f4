import { computed, shallowRef } from 'vue'
import { planUserLogComment, planUserLogLike } from '@/apis/activity'
import { required } from '@/apis/http'
import type { PlanLogEntry } from '@/apis/records/plans'
import { newAmong, useAction, useWriter } from '@/habits'
import { toast } from '@/platform/feedback'
import { moderatePost, moderationOf, type Moderation } from '@/services/posts/operations'
import { passGate } from '@/store/gate'
import { ownName } from '@/store/session'
import { listOf } from '@/utils/lists'
import { sameWords } from '@/utils/text'
import type { Log } from './useLog'

/** What a moderator may do with an entry's post. */
export function menuOf({ adminIdentity, goalId, postStatus, picked }: PlanLogEntry): Moderation[] {
  if (!adminIdentity) return []
  if (goalId) return ['shield']
  const fitting = moderationOf({ postStatus: Number(postStatus), picked: Number(picked) })
  return fitting.length ? [...fitting, 'shield'] : []
}

function useComments(log: Log, mayAnswer: () => boolean) {
  const target = shallowRef<PlanLogEntry>()
  const writer = useWriter({
    verb: '发送',
    about: () => target.value && `checkInComment:${target.value.id}`,
    ...newAmong({
      shown: () => listOf(target.value!.planCommentVOList),
      fetch: async () => listOf(required(await log.find(target.value!.id)).planCommentVOList),
      is: ({ nickname, content }, text: string) => sameWords(nickname, ownName()) && sameWords(content, text),
    }),
    send: (content, signal) => planUserLogComment({ id: target.value!.id, content }, { signal }),
    done(content) {
      const { id } = target.value!
      target.value = undefined
      log.update(id, (row) => ({
        commentCount: (row.commentCount ?? 0) + 1,
        planCommentVOList: [{ nickname: ownName(), content }, ...(row.planCommentVOList ?? [])],
      }))
    },
  })

  function open(entry: PlanLogEntry) {
    if (mayAnswer()) target.value = entry
  }
  const close = () => {
    target.value = undefined
  }
  /** For `CommentBox`. */
  const sheet = computed(() => ({
    show: Boolean(target.value),
    placeholder: `回复@${target.value?.nickname ?? ''}`,
    writer,
  }))
  return { sheet, open, close }
}

/** Likes, comments and moderation in a log. */
export function useLogActions(log: Log, isOutsider: () => boolean) {
  function mayAnswer() {
    if (!passGate()) return false
    if (isOutsider()) toast('您未加入该计划，不支持评论和点赞')
    return !isOutsider()
  }

  const like = useAction(
    async ({ id, isPraise, praiseCount = 0 }: PlanLogEntry) => {
      if (!mayAnswer()) return
      await planUserLogLike({ id, type: isPraise ? 1 : 0 })
      log.update(id, { isPraise: !isPraise, praiseCount: Math.max(0, praiseCount + (isPraise ? -1 : 1)) })
    },
    { row: ({ id }) => id },
  )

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
