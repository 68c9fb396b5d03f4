import { computed, ref, watch } from 'vue'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { getHomeworkDraft, saveHomework, saveHomeworkDraft } from '@/apis/programme'
import { pickCompletionEncouragement } from '@/features/programme/encouragement'
import { getRejectionMessage } from '@/features/programme/errors'
import {
  homeworkParams as getHomeworkFields,
  openSubmittedHomework,
  wasHomeworkReceived,
} from '@/features/programme/homework/ownHomework'
import type { ZarvicRouteScope } from '@/features/programme/lookup'
import { openLoginIfRequired } from '@/features/programme/routes'
import { useTextSubmission, type ServerDraft } from '@/composables'
import { toast } from '@/platform/feedback'
import { toList } from '@/utils/lists'
import { useRejectionErrors } from './useRejectionErrors'

/** In characters, without the whitespace at both ends. */
export const MIN_HOMEWORK_LENGTH = 100
export const MAX_HOMEWORK_LENGTH = 5000

/** Loads the draft that the student has saved on the server. */
export async function loadServerDraft(scope: ZarvicRouteScope): Promise<ServerDraft> {
  const response = await getHomeworkDraft({
    ...getHomeworkFields(scope),
    activiteId: scope.activityId, // the spelling of this endpoint
  })
  return {
    text: String(response?.homeworkDraft ?? '').slice(0, MAX_HOMEWORK_LENGTH),
    sensitiveWords: toList(response?.sensitiveWord).filter((word) => word && typeof word === 'string'),
  }
}

/** Returns a function that loads the server's draft. The page has already loaded it, so the first call returns that. */
function createDraftLoader(scope: ZarvicRouteScope, initialServerDraft: ServerDraft) {
  let isFirstCall = true
  return async function fetchServerDraft(): Promise<ServerDraft> {
    if (!isFirstCall) return loadServerDraft(scope)
    isFirstCall = false
    return initialServerDraft
  }
}

/** Returns the fields for saving a draft, and for submitting the homework. */
const createRequestFields = (scope: ZarvicRouteScope, content: string) => ({
  ...getHomeworkFields(scope),
  activityId: scope.activityId,
  content,
  postRight: 1, // Submitted homework also appears in the learning circle. The server expects this for drafts, too.
})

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

  async function sendHomework(content: string, signal: AbortSignal) {
    rejectionMessage.value = ''
    const response = await saveHomework(createRequestFields(scope, content), { signal, ignoreToast: true })
    // The response has a message only if the server has rejected words in the text. `useTextSubmission` then finds
    // these words in the server's draft.
    if (response?.message) {
      throw new RequestError(response.message, 'rejected', { code: RESPONSE_CODE.SENSITIVE_WORDS, isSilent: true })
    }
  }

  const submission = useTextSubmission({
    getDraftKey: () => `homework:${scope.activityId}:${scope.contentId}`,
    fetchServerDraft: createDraftLoader(scope, initialServerDraft),
    send: sendHomework,
    lostResponseCheck: { wasReceived: (content) => wasHomeworkReceived(scope, content) },
    isIdempotent: true, // Sending the text twice is safe, because the server rejects the second submission.
    async onRejected(rejection) {
      if (openLoginIfRequired(rejection)) return
      rejectionMessage.value = getRejectionMessage(rejection, '作业没有提交，请稍后重试。')
      // The reason may be that the student has already submitted homework on another phone. Then that is opened.
      await openSubmittedHomework(scope)
    },
    onSuccess(content) {
      submittedText.value = content
      encouragement.value = pickCompletionEncouragement('homework')
    },
    saveServerDraft: (content) => saveHomeworkDraft(createRequestFields(scope, content)),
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
  const characterCount = computed(() => displayedText.value.trim().length)
  return {
    submission,
    submit,
    saveDraft,
    displayedText,
    characterCount,
    remainingRejectedWords,
    errorMessage,
    isSubmitted: computed(() => submittedText.value !== undefined),
    encouragement,
    isSubmitting: submit.isRunning,
    isSavingDraft: saveDraft.isRunning,
    isBusy: computed(() => submit.isRunning.value || saveDraft.isRunning.value),
    canSubmit: computed(
      () => characterCount.value >= MIN_HOMEWORK_LENGTH && characterCount.value <= MAX_HOMEWORK_LENGTH,
    ),
  }
}
