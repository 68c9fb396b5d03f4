import { computed, ref, watch } from 'vue'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { getHomeworkDraft, saveHomework, saveHomeworkDraft } from '@/apis/programme'
import { pickCompletionEncouragement } from '@/features/programme/encouragement'
import { getRejectionMessage } from '@/features/programme/errors'
import { homeworkParams, openSubmittedHomework, wasHomeworkReceived } from '@/features/programme/homework/ownHomework'
import type { ZarvicRouteScope } from '@/features/programme/lookup'
import { openLoginIfRequired } from '@/features/programme/routes'
import { useTextSubmission, type ServerDraft } from '@/composables'
import { toast } from '@/platform/feedback'
import { toList } from '@/utils/lists'
import { useRejectionErrors } from './useRejectionErrors'

export const MIN_LENGTH = 100
export const MAX_LENGTH = 5000

/** Loads the draft that the student has saved on the server. */
export async function loadServerDraft(scope: ZarvicRouteScope): Promise<ServerDraft> {
  const response = await getHomeworkDraft({ ...homeworkParams(scope), activiteId: scope.activityId })
  return {
    text: String(response?.homeworkDraft ?? '').slice(0, MAX_LENGTH),
    sensitiveWords: toList(response?.sensitiveWord).filter((word) => word && typeof word === 'string'),
  }
}

/** The text of the homework. The student can save it as a draft, and submit it once. */
export function useHomeworkEditor(scope: ZarvicRouteScope, initialServerDraft: ServerDraft) {
  /** Says why the server has rejected the text. */
  const rejectionMessage = ref('')
  /** Set once the server has accepted the text. The form goes on showing it, although the draft is empty by then. */
  const submittedText = ref<string>()
  /**
   * Praises the student for submitting the homework. `HomeworkEditor` clears this when the student closes the popup.
   */
  const encouragement = ref('')

  const toRequestFields = (content: string) => ({
    ...homeworkParams(scope),
    activityId: scope.activityId,
    content,
    /** Also publishes the homework in the learning circle. */
    postRight: 1,
  })

  // The page has already loaded the draft, so the first request for it is skipped.
  let isFirstRequest = true
  async function fetchServerDraft(): Promise<ServerDraft> {
    if (!isFirstRequest) return loadServerDraft(scope)
    isFirstRequest = false
    return initialServerDraft
  }

  const submission = useTextSubmission({
    getDraftKey: () => `homework:${scope.activityId}:${scope.contentId}`,
    fetchServerDraft,
    async send(content, signal) {
      rejectionMessage.value = ''
      const response = await saveHomework(toRequestFields(content), { signal, ignoreToast: true })
      // The response has a message only if the server has rejected words in the text. The server's draft then contains
      // these words.
      if (response?.message) {
        throw new RequestError(response.message, 'rejected', { code: RESPONSE_CODE.SENSITIVE_WORDS, isSilent: true })
      }
    },
    lostResponseCheck: { wasReceived: (content) => wasHomeworkReceived(scope, content) },
    isIdempotent: true, // The server rejects a second submission.
    async onRejected(rejection) {
      if (openLoginIfRequired(rejection)) return
      rejectionMessage.value = getRejectionMessage(rejection, '作业没有提交，请稍后重试。')
      // The reason may be that the student has already submitted homework on another phone.
      await openSubmittedHomework(scope)
    },
    onSuccess(content) {
      submittedText.value = content
      encouragement.value = pickCompletionEncouragement('homework')
    },
    saveServerDraft: (content) => saveHomeworkDraft(toRequestFields(content)),
    onDraftSaved: () => toast('草稿已保存', undefined, 'success'),
  })
  const { text, submit, saveDraft } = submission
  watch(
    text,
    () => {
      rejectionMessage.value = ''
    },
    // If this ran later, it could remove a message about the new text.
    { flush: 'sync' },
  )

  const { remainingRejectedWords, errorMessage } = useRejectionErrors(submission, rejectionMessage)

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
