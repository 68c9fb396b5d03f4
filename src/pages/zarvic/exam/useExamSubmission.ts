import { computed, ref, watch } from 'vue'
import { requireData, type RequestError } from '@/apis/http'
import { submitZarvicExam } from '@/apis/programme'
import { useSubmission } from '@/composables'
import { getProgrammeErrorCode, STORAGE_FULL_MESSAGE } from '@/features/programme/errors'
import type { ExamAnswer } from '@/features/programme/exam'
import { openLoginIfRequired } from '@/features/programme/routes'
import { createSubmission, type ExamSubmission } from './draft'
import { EXAM_ERROR_MESSAGES, INCOMPLETE_ANSWERS_CODE, isPaperOutdated, SOLVABLE_CODES } from './examErrors'
import type { ExamState } from './useExam'

/** Shown after all errors whose own message wouldn't help the student. */
const RETRY_MESSAGE = '提交未能确认，已保留原作答。请重试原提交。'

/**
 * Submits the answers to the paper of the final exam. `errorMessage` says why the server has rejected them. After a
 * lost connection, `useSubmission` tells the student itself.
 */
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

  const postSubmission = async (submission: ExamSubmission, signal?: AbortSignal) =>
    requireData(await submitZarvicExam({ ...scope, ...submission }, { signal }))

  const runSubmission = useSubmission({
    isSafeToResend: true, // The server counts each `submissionId` only once.
    send: postSubmission,
    lostResponseCheck: {
      // Sends the paper again, which is safe. Looking for a new result on the server wouldn't be enough, because the
      // student may have submitted another paper on another phone.
      async wasReceived(submission) {
        await postSubmission(submission) // If this fails, the student has to tap the button to try once more.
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
    rejectionMessage.value = SOLVABLE_CODES.includes(code) ? EXAM_ERROR_MESSAGES[code] : RETRY_MESSAGE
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
    await runSubmission(submission)
  }

  return { submit, isSubmitting: runSubmission.isLocked, errorMessage }
}
