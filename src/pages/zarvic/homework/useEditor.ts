/*
 * Holds the state behind a homework form: the text, its length, and why the server refused it.
 * `useWriter` gets callbacks for the draft, for submitting and for the outcome; these set
 * `refusal` when the server turns the text down and `submitted` on success. The computed values
 * derive from those refs and from the writer's own `text` and `refused`. Changing the text clears
 * `refusal`, and the error with it.
 */
import { computed, ref, watch } from 'vue'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { getHomeworkDraft, saveHomework, saveHomeworkDraft } from '@/apis/practice'
import { pickCompletionEncouragement } from '@/features/programme/encouragement'
import { refusalWords } from '@/features/programme/errors'
import { hasArrived, homeworkParams, showHandedIn } from '@/features/programme/homework/ownHomework'
import type { ZarvicRouteScope } from '@/features/programme/lookup'
import { leadsToLogin } from '@/features/programme/routes'
import { useWriter, type Staged } from '@/habits'
import { toast } from '@/platform/feedback'
import { listOf } from '@/utils/lists'

export const SHORTEST = 100
export const LONGEST = 5000

/**
 * A missing draft becomes an empty text. Empty words are dropped, because `includes('')` is true
 * for any text.
 */
export async function serverDraft(scope: ZarvicRouteScope) {
  const answer = await getHomeworkDraft({ ...homeworkParams(scope), activiteId: scope.activityId })
  return {
    text: String(answer?.homeworkDraft ?? '').slice(0, LONGEST),
    words: listOf(answer?.sensitiveWord).filter((word) => word && typeof word === 'string'),
  }
}

export function useEditor(scope: ZarvicRouteScope, loaded: Staged) {
  /** Why the server refused it. */
  const refusal = ref('')
  /** What was handed in; it stays on screen. */
  const submitted = ref<string>()
  const encouragement = ref('')
  let early: Staged | undefined = loaded

  const body = (content: string) => ({
    ...homeworkParams(scope),
    activityId: scope.activityId,
    content,
    postRight: 1,
  })

  const writer = useWriter({
    about: () => `homework:${scope.activityId}:${scope.contentId}`,
    async staged() {
      // The first call uses the draft passed in as `loaded`, without a request; later calls ask
      // the server.
      const found = early ?? (await serverDraft(scope))
      early = undefined
      return found
    },
    async send(content, signal) {
      const answer = await saveHomework(body(content), { signal, ignoreToast: true })
      // The server says only that it refuses; the words stand in the draft that it has kept.
      if (answer?.message) throw new RequestError(answer.message, { code: RESPONSE_CODE.REFUSED_WORDS, told: true })
    },
    arrived: (content) => hasArrived(scope, content),
    single: true,
    async refused(why) {
      if (leadsToLogin(why)) return
      refusal.value = refusalWords(why, '作业没有提交，请稍后重试。')
      await showHandedIn(scope)
    },
    done(content) {
      submitted.value = content
      encouragement.value = pickCompletionEncouragement('homework')
    },
    save: (content) => saveHomeworkDraft(body(content)),
    saved: () => toast('草稿已保存', undefined, 'success'),
  })
  const { text, refused, submit, save } = writer
  // Clears the message in the same step as the change. With Vue's default timing, this would run
  // later and could wipe a refusal set in between.
  watch(text, () => (refusal.value = ''), { flush: 'sync' })

  /** The refused words that are still there, also across a line break. */
  const flagged = computed(() => {
    const plain = text.value.replace(/[\r\n]/g, '').toLowerCase()
    return (refused.value?.words ?? []).filter((word) => plain.includes(word.toLowerCase()))
  })
  const error = computed(() => {
    if (!refusal.value || !refused.value || flagged.value.length) return refusal.value
    // An empty array is truthy, so a list that is empty, or whose words aren't in the text, gives
    // the first explanation; a missing list gives the second.
    const why = refused.value.words
      ? '审核服务未返回可定位词，请检查内容后重试，原文已保留。'
      : '命中词查询失败，请稍后重新提交，原文已保留。'
    return `${refusal.value}（${why}）`
  })
  const shown = computed({ get: () => submitted.value ?? text.value, set: (typed) => (text.value = typed) })
  const count = computed(() => shown.value.trim().length)
  // Both limits are inclusive and apply after trimming: 99 characters and a trailing space count
  // as 99, which is too short.
  const canSubmit = computed(() => count.value >= SHORTEST && count.value <= LONGEST)
  const saving = computed(() => save.running.value || submit.running.value)
  return { writer, shown, count, flagged, error, submitted, encouragement, saving, canSubmit }
}
