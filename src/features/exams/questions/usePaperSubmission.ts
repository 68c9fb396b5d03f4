import { practiceCertSubmitExamPaper, practiceCertUserExamResult } from '@/apis/certificate'
import { isRejection } from '@/apis/http'
import { EXAM_MODE, type CertExamResult } from '@/apis/records/exams'
import { usePageTimeout, useSubmission } from '@/composables'
import { replace, usePage } from '@/navigation'
import { EXAM_PAGE } from '../routes'
import { getChosenOptions, parseQuestion, type Question } from './question'

const RESULT_DELAY_MS = 50

/** Submits the answers to a paper as a whole. Then the page with the result opens. */
export function usePaperSubmission(getQuestions: () => Question[]) {
  const { type, backPage = 'mine', reStartExam = 0 } = usePage().query
  const isFormal = Number(type) === EXAM_MODE.FORMAL
  const isRetake = Boolean(Number(reStartExam))
  const runLater = usePageTimeout()

  async function loadResult(): Promise<CertExamResult | null> {
    try {
      return await practiceCertUserExamResult({ type }, { ignoreToast: true })
    } catch (error) {
      if (isRejection(error)) return null // The server has no result yet.
      throw error
    }
  }

  /**
   * The server's result may belong to an earlier paper. If its wrong answers are the same as on this paper, it belongs
   * to this paper.
   */
  async function hasResultOfThisPaper(): Promise<boolean | 'unknown'> {
    const result = await loadResult()
    if (!result) return false
    // Nobody can retake the formal exam after passing it, so this can't be an earlier result.
    if (result.status && isFormal) return true
    const wrongAnswers = (result.userExamQuestionList ?? []).map(parseQuestion)
    // Without wrong answers, there is nothing to compare. Only a user who retakes the exam can have an earlier result.
    if (!wrongAnswers.length) return isRetake ? 'unknown' : true
    const answers = new Map(getQuestions().map(({ id, chosenLetters }) => [id, chosenLetters.join()]))
    return wrongAnswers.every(({ id, chosenLetters }) => answers.get(id) === chosenLetters.join())
  }

  const sendAnswers = useSubmission({
    lockAfterSuccess: true,
    isIdempotent: true,
    send: (answers: string, signal) =>
      practiceCertSubmitExamPaper({ type: Number(type), userSubmitExamList: answers }, { signal }),
    lostResponseCheck: { wasReceived: hasResultOfThisPaper },
    onSuccess: () => runLater(RESULT_DELAY_MS, () => replace(EXAM_PAGE.result, { type, backPage, fromPage: 'exam' })),
  })

  function submitPaper() {
    const answers = getQuestions().map((question) => ({
      questionTitleId: question.id,
      userAnswers: getChosenOptions(question),
    }))
    return sendAnswers(JSON.stringify(answers))
  }

  return { submitPaper, isSubmitting: sendAnswers.isRunning }
}
