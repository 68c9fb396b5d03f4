import { practiceCertSubmitExamPaper } from '@/apis/certificate'
import { usePageTimeout, useSubmission } from '@/composables'
import { replace, usePage } from '@/navigation'
import { EXAM_PAGE } from '../routes'
import { getChosenOptions, type Question } from './question'
import { wasPaperReceived } from './wasPaperReceived'

/** Gives the server a moment to store the result, which the next page requests immediately. */
const RESULT_DELAY_MS = 50

/** Submits the answers to a paper as a whole. Then the page with the result opens. */
export function usePaperSubmission(getQuestions: () => Question[]) {
  const { type, backPage = 'mine', reStartExam = 0 } = usePage().query
  const mode = Number(type)
  const isRetake = Number(reStartExam) === 1
  const runLater = usePageTimeout()

  const sendAnswers = useSubmission({
    lockAfterSuccess: true,
    isSafeToResend: true, // If the server receives the same answers twice, it grades them again, with the same result.
    send: (answers: string, signal) =>
      practiceCertSubmitExamPaper({ type: mode, userSubmitExamList: answers }, { signal }),
    lostResponseCheck: { wasReceived: () => wasPaperReceived({ mode, isRetake, questions: getQuestions() }) },
    onSuccess: () => runLater(RESULT_DELAY_MS, () => replace(EXAM_PAGE.result, { type, backPage, fromPage: 'exam' })),
  })

  function submitPaper() {
    const answers = getQuestions().map((question) => ({
      questionTitleId: question.id,
      userAnswers: getChosenOptions(question),
    }))
    return sendAnswers(JSON.stringify(answers))
  }

  return { submitPaper, isSubmitting: sendAnswers.isLocked }
}
