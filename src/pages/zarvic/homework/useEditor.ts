import { computed, ref, watch } from 'vue'
import { saveHomework, saveHomeworkDraft } from '@/apis/practice'
import { pickCompletionEncouragement } from '@/features/programme/encouragement'
import { refusalWords } from '@/features/programme/errors'
import type { ZarvicRouteScope } from '@/features/programme/lookup'
import { askToQuit, useLeaveGuard } from '@/features/programme/useLeaveGuard'
import { useAction } from '@/habits'
import { toast } from '@/platform/feedback'
import { homeworkParams, LONGEST, serverDraft, SHORTEST, unsentHomework, type Draft } from './homeworkDraft'

export function useEditor(scope: ZarvicRouteScope, draft: Draft, leave: () => unknown) {
  const local = unsentHomework(scope)
  const text = ref(local.read() ?? draft.text)
  const dirty = ref(text.value !== draft.text)
  const words = ref(draft.words)
  const error = ref('')
  const submitted = ref(false)
  const encouragement = ref('')

  watch(
    text,
    () => {
      dirty.value = true
      error.value = ''
      local.write(text.value)
    },
    { flush: 'sync' },
  )
  function forget() {
    dirty.value = false
    local.remove()
  }

  const count = computed(() => text.value.trim().length)
  /** The refused words that are still there, also across a line break. */
  const flagged = computed(() => {
    const plain = text.value.replace(/[\r\n]/g, '').toLowerCase()
    return words.value.filter((word) => plain.includes(word.toLowerCase()))
  })
  const body = () => ({
    ...homeworkParams(scope),
    activityId: scope.activityId,
    content: text.value.trim(),
    postRight: 1,
  })

  const saveDraft = useAction(async () => {
    error.value = ''
    try {
      await saveHomeworkDraft(body())
      forget()
      toast('草稿已保存', undefined, 'success')
    } catch {
      error.value = '草稿保存失败，请检查网络后重试。'
    }
  })

  /** The server says only that it refuses; the words stand in the draft that it has kept. */
  async function explainRefusal(message: string) {
    error.value = message
    try {
      words.value = (await serverDraft(scope)).words
      if (!flagged.value.length) error.value += '（审核服务未返回可定位词，请检查内容后重试，原文已保留。）'
    } catch {
      error.value += '（命中词查询失败，请稍后重新提交，原文已保留。）'
    }
  }

  const submit = useAction(async () => {
    error.value = ''
    words.value = []
    try {
      const answer = await saveHomework(body())
      if (answer?.message) return await explainRefusal(answer.message)
      forget()
      submitted.value = true
      encouragement.value = pickCompletionEncouragement('homework')
    } catch (failure) {
      error.value = refusalWords(failure, '提交失败，请检查网络后重试。')
    }
  })

  const saving = computed(() => saveDraft.running.value || submit.running.value)
  useLeaveGuard({
    busy: () => saving.value,
    unsaved: () => dirty.value,
    confirm: () => askToQuit('退出作业？', '尚未保存的内容将会丢失。'),
    leave() {
      forget()
      leave()
    },
  })

  const canSubmit = computed(() => count.value >= SHORTEST && count.value <= LONGEST)
  return { text, count, flagged, error, submitted, encouragement, saving, canSubmit, saveDraft, submit }
}
