import { computed, ref, watch } from 'vue'
import { pickCompletionEncouragement } from '@/features/programme/encouragement'
import { getRejectionMessage } from '@/features/programme/errors'
import { openSubmittedHomework, wasHomeworkReceived } from '@/features/programme/homework/ownHomework'
import type { ZarvicRouteScope } from '@/features/programme/lookup'
import { openLoginIfRequired } from '@/features/programme/routes'
import { useTextSubmission, type ServerDraft } from '@/composables'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import {
  loadServerDraft,
  MAX_HOMEWORK_LENGTH,
  MIN_HOMEWORK_LENGTH,
  saveServerDraft,
  submitHomework,
} from './homeworkRequests'
import { useRejectionErrors } from './useRejectionErrors'

/** The text of the homework. The student can save it as a draft, and submit it once. */
export function useHomeworkEditor(scope: ZarvicRouteScope, initialServerDraft: ServerDraft) {
  const page = usePage()
  /** Says why the server has rejected the text. */
  const rejectionMessage = ref('')
  /** Set once the server has accepted the text. The form goes on showing it, although the draft is empty by then. */
  const submittedText = ref<string>()
  /**
   * Praises the student for submitting the homework. `HomeworkEditor` clears this when the student closes the popup.
   */
  const encouragement = ref('')

  /** The draft that the page has already loaded. It is only used once, because the server's draft may change later. */
  let preloadedDraft: ServerDraft | undefined = initialServerDraft
  async function fetchServerDraft(): Promise<ServerDraft> {
    const serverDraft = preloadedDraft ?? (await loadServerDraft(scope))
    preloadedDraft = undefined
    return serverDraft
  }

  const submission = useTextSubmission({
    getDraftKey: () => `homework:${scope.activityId}:${scope.contentId}`,
    fetchServerDraft,
    send(content, signal) {
      rejectionMessage.value = ''
      return submitHomework(scope, content, signal)
    },
    lostResponseCheck: { wasReceived: (content) => wasHomeworkReceived(scope, content) },
    // Sending the text twice is safe. The server rejects the second submission, and `wasReceived` then finds the first.
    isSafeToResend: true,
    async onRejected(rejection) {
      if (openLoginIfRequired(rejection)) return
      rejectionMessage.value = getRejectionMessage(rejection, '作业没有提交，请稍后重试。')
      // The student may have submitted the homework on another phone. If so, this opens it.
      await openSubmittedHomework(scope, page)
    },
    onSuccess(content) {
      submittedText.value = content
      encouragement.value = pickCompletionEncouragement('homework')
    },
    saveServerDraft: (content) => saveServerDraft(scope, content),
    onDraftSaved: () => toast('草稿已保存', undefined, 'success'),
  })
  const { text } = submission
  watch(
    text,
    () => {
      rejectionMessage.value = ''
    },
    // Runs immediately, because this could otherwise run after the new text has been rejected, and remove the message
    // about it.
    { flush: 'sync' },
  )

  const { remainingRejectedWords, errorMessage } = useRejectionErrors(submission, rejectionMessage)

  const displayedText = computed({
    get: () => submittedText.value ?? text.value,
    set(newText) {
      text.value = newText // The form is disabled once the homework is submitted.
    },
  })
  const characterCount = computed(() => displayedText.value.trim().length)
  const isLongEnough = computed(() => characterCount.value >= MIN_HOMEWORK_LENGTH)
  return {
    submission,
    displayedText,
    characterCount,
    isLongEnough,
    canSubmit: computed(() => isLongEnough.value && characterCount.value <= MAX_HOMEWORK_LENGTH),
    remainingRejectedWords,
    errorMessage,
    isSubmitted: computed(() => submittedText.value !== undefined),
    encouragement,
  }
}
