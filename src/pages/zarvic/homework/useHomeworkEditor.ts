import { computed, ref, watch } from 'vue'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { getHomeworkDraft, saveHomework, saveHomeworkDraft } from '@/apis/practice'
import { pickCompletionEncouragement } from '@/features/programme/encouragement'
import { getRejectionMessage } from '@/features/programme/errors'
import { homeworkParams, openSubmittedHomework, wasHomeworkReceived } from '@/features/programme/homework/ownHomework'
import type { ZarvicRouteScope } from '@/features/programme/lookup'
import { openLoginIfRequired } from '@/features/programme/routes'
import { useTextSubmission, type ServerDraft } from '@/composables'
import { toast } from '@/platform/feedback'
import { toList } from '@/utils/lists'

export const MIN_LENGTH = 100
export const MAX_LENGTH = 5000

export async function loadServerDraft(scope: ZarvicRouteScope): Promise<ServerDraft> {
  const response = await getHomeworkDraft({ ...homeworkParams(scope), activiteId: scope.activityId })
  return {
    text: String(response?.homeworkDraft ?? '').slice(0, MAX_LENGTH),
    rejectedWords: toList(response?.sensitiveWord).filter((word) => word && typeof word === 'string'),
  }
}

/** The text of a homework, which can be saved as a draft and submitted once. */
export function useHomeworkEditor(scope: ZarvicRouteScope, loadedDraft: ServerDraft) {
  /** Why the server has rejected the text. */
  const rejectionMessage = ref('')
  /** The text that was submitted. The page goes on showing it. */
  const submittedText = ref<string>()
  const encouragement = ref('')
  /** The page has loaded the draft already, so the first request for it is skipped. */
  let initialDraft: ServerDraft | undefined = loadedDraft

  const toRequestFields = (content: string) => ({
    ...homeworkParams(scope),
    activityId: scope.activityId,
    content,
    postRight: 1,
  })

  const submission = useTextSubmission({
    getDraftKey: () => `homework:${scope.activityId}:${scope.contentId}`,
    async fetchServerDraft() {
      const draft = initialDraft ?? (await loadServerDraft(scope))
      initialDraft = undefined
      return draft
    },
    async send(content, signal) {
      rejectionMessage.value = ''
      const response = await saveHomework(toRequestFields(content), { signal, ignoreToast: true })
      // The server has rejected the text because of words in it. Which ones, only its draft of the text tells.
      if (response?.message) {
        throw new RequestError(response.message, 'rejected', { code: RESPONSE_CODE.SENSITIVE_WORDS, isSilent: true })
      }
    },
    receiptCheck: { wasReceived: (content) => wasHomeworkReceived(scope, content) },
    isUnique: true,
    async onRejected(rejection) {
      if (openLoginIfRequired(rejection)) return
      rejectionMessage.value = getRejectionMessage(rejection, '作业没有提交，请稍后重试。')
      await openSubmittedHomework(scope)
    },
    onSuccess(content) {
      submittedText.value = content
      encouragement.value = pickCompletionEncouragement('homework')
    },
    saveServerDraft: (content) => saveHomeworkDraft(toRequestFields(content)),
    onDraftSaved: () => toast('草稿已保存', undefined, 'success'),
  })
  const { text, rejectedText, submit, saveDraft } = submission
  watch(
    text,
    () => {
      rejectionMessage.value = ''
    },
    { flush: 'sync' },
  )

  /** The rejected words that the text still contains. A line break within a word makes no difference. */
  const remainingRejectedWords = computed(() => {
    const searchText = text.value.replace(/[\r\n]/g, '').toLowerCase()
    const rejectedWords = rejectedText.value?.words ?? []
    return rejectedWords.filter((word) => searchText.includes(word.toLowerCase()))
  })
  const errorMessage = computed(() => {
    const lacksRejectedWords = rejectedText.value && !remainingRejectedWords.value.length
    if (!rejectionMessage.value || !lacksRejectedWords) return rejectionMessage.value
    const explanation = rejectedText.value?.words
      ? '审核服务未返回可定位词，请检查内容后重试，原文已保留。'
      : '命中词查询失败，请稍后重新提交，原文已保留。'
    return `${rejectionMessage.value}（${explanation}）`
  })

  const displayedText = computed({
    get: () => submittedText.value ?? text.value,
    set(newText) {
      text.value = newText
    },
  })
  const length = computed(() => displayedText.value.trim().length)
  return {
    submission,
    displayedText,
    length,
    remainingRejectedWords,
    errorMessage,
    isSubmitted: computed(() => submittedText.value !== undefined),
    encouragement,
    isSaving: computed(() => saveDraft.isRunning.value || submit.isRunning.value),
    canSubmit: computed(() => length.value >= MIN_LENGTH && length.value <= MAX_LENGTH),
  }
}
