import { computed, ref, watch } from 'vue'
import { requireData, type RequestError } from '@/apis/http'
import { submitZarvicExam } from '@/apis/programme'
import { useSubmission } from '@/composables'
import { getProgrammeErrorCode, STORAGE_FULL_MESSAGE } from '@/features/programme/errors'
import { openLoginIfRequired } from '@/features/programme/routes'
import { createSubmission, type ExamSubmission } from './draft'
import { EXAM_ERROR_MESSAGES, INCOMPLETE, isRewardRuleError, OUTDATED_PAPER_TITLES } from './examErrors'
import type { ExamState } from './useExam'

/** Submits the answers to the paper of the final exam. */
export function useExamSubmission({ scope, exam, draft, finishPaper, discardPaper }: ExamState) {
  const examDraft = draft.content
  const rejectionMessage = ref('')
  const errorMessage = computed(() => rejectionMessage.value || (draft.isStorageFull.value ? STORAGE_FULL_MESSAGE : ''))
  // The message is about the paper that was on screen.
  watch(exam, () => {
    rejectionMessage.value = ''
  })

  const sendSubmission = async (submission: ExamSubmission, signal?: AbortSignal) =>
    requireData(await submitZarvicExam({ ...scope, ...submission }, { signal }))

  const submission = useSubmission({
    isIdempotent: true, // The server counts each `submissionId` only once.
    send: sendSubmission,
    lostResponseCheck: {
      // The latest result on the server may be from another phone, so it doesn't say whether this submission has
      // arrived. The app sends the submission again instead.
      wasReceived: async (examSubmission) => Boolean(await sendSubmission(examSubmission)),
    },
    onRejected: handleRejection,
    onSuccess: (_, result) => finishPaper(result),
  })

  function handleRejection(rejection: RequestError) {
    if (openLoginIfRequired(rejection)) return
    const code = getProgrammeErrorCode(rejection)
    if (OUTDATED_PAPER_TITLES[code]) {
      discardPaper(rejection)
      return
    }
    if (code === INCOMPLETE) unlockAnswers()
    // Only for these errors can the student or the staff do something, so the page explains them.
    const isExplained = code === INCOMPLETE || isRewardRuleError(code)
    const explanation = isExplained ? EXAM_ERROR_MESSAGES[code] : undefined
    rejectionMessage.value = explanation || '提交未能确认，已保留原作答。请重试原提交。'
  }

  function unlockAnswers() {
    examDraft.value = { ...examDraft.value, submission: undefined }
  }

  async function submit(submittedAnswers: unknown[]) {
    rejectionMessage.value = ''
    const { paperVersion, submission: earlierSubmission } = examDraft.value
    // A retry has to send the same submission again, with the same id.
    const examSubmission = earlierSubmission ?? createSubmission(paperVersion, submittedAnswers)
    examDraft.value = { ...examDraft.value, submission: examSubmission }
    await submission(examSubmission)
  }

  return { submit, isSubmitting: submission.isRunning, errorMessage }
}
