import { computed, ref, watch } from 'vue'
import { requireData, type RequestError } from '@/apis/http'
import { submitZarvicExam } from '@/apis/programme'
import { useSubmission } from '@/composables'
import { getProgrammeErrorCode, STORAGE_FULL_MESSAGE } from '@/features/programme/errors'
import { openLoginIfRequired } from '@/features/programme/routes'
import { createSubmission, type ExamAnswer, type ExamSubmission } from './draft'
import { EXAM_ERROR_MESSAGES, INCOMPLETE_ANSWERS_CODE, isPaperOutdated, isRewardRuleError } from './examErrors'
import type { ExamState } from './useExam'

const UNCONFIRMED_MESSAGE = '提交未能确认，已保留原作答。请重试原提交。'

/** Submits the answers to the paper of the final exam. */
export function useExamSubmission({ scope, exam, draft, finishPaper, discardPaper }: ExamState) {
  const draftContent = draft.content
  const rejectionMessage = ref('')
  const errorMessage = computed(() => {
    if (rejectionMessage.value) return rejectionMessage.value
    return draft.isStorageFull.value ? STORAGE_FULL_MESSAGE : ''
  })
  // The message is about the paper that was on screen, so it disappears together with that paper.
  watch(exam, () => {
    rejectionMessage.value = ''
  })

  const sendPaper = async (submission: ExamSubmission, signal?: AbortSignal) =>
    requireData(await submitZarvicExam({ ...scope, ...submission }, { signal }))

  const submitPaper = useSubmission({
    isIdempotent: true, // The server counts each `submissionId` only once.
    send: sendPaper,
    lostResponseCheck: {
      // This check sends the paper again, which is safe. The latest result on the server wouldn't say whether this
      // paper has arrived, because it may be from another phone.
      async wasReceived(submission) {
        await sendPaper(submission) // Throws unless the server confirms the paper.
        return true
      },
    },
    onRejected: handleRejection,
    // If the response was lost, there is no `result`, and `finishPaper` loads it.
    onSuccess: (_submission, result) => finishPaper(result),
  })

  function handleRejection(rejection: RequestError) {
    if (openLoginIfRequired(rejection)) return
    const code = getProgrammeErrorCode(rejection)
    if (isPaperOutdated(code)) {
      discardPaper(rejection)
      return
    }
    if (code === INCOMPLETE_ANSWERS_CODE) unlockAnswers()
    // The page explains only the errors that the student or the staff can solve. After any other, the student can only
    // try again.
    const isSolvable = code === INCOMPLETE_ANSWERS_CODE || isRewardRuleError(code)
    const explanation = isSolvable ? EXAM_ERROR_MESSAGES[code] : undefined
    rejectionMessage.value = explanation ?? UNCONFIRMED_MESSAGE
  }

  // While the draft contains a submission, the student can't change the answers.
  function lockAnswers(submission: ExamSubmission) {
    draftContent.value = { ...draftContent.value, submission }
  }
  function unlockAnswers() {
    draftContent.value = { ...draftContent.value, submission: undefined }
  }

  async function submit(answers: ExamAnswer[]) {
    rejectionMessage.value = ''
    const { paperVersion, submission: earlierSubmission } = draftContent.value
    // A retry has to send the same submission again, with the same id.
    const submission = earlierSubmission ?? createSubmission(paperVersion, answers)
    lockAnswers(submission)
    await submitPaper(submission)
  }

  return { submit, isSubmitting: submitPaper.isRunning, errorMessage }
}
