import { practiceCertSubmitExamPaper, practiceCertUserExamResult } from '@/apis/certificate'
import { isRejection } from '@/apis/http'
import { EXAM_MODE, type CertExamResult } from '@/apis/records/exams'
import { usePageTimeout, useSubmission } from '@/composables'
import { replace, usePage } from '@/navigation'
import { EXAM_PAGE } from '../routes'
import { getChosenOptions, isAnsweredRight, parseQuestion, type Question } from './question'

/** A short pause before the result page asks the server for the result. */
const PAUSE_BEFORE_RESULT_MS = 50

/** Submits the answers to a paper as a whole. Then the page with the result opens. */
export function usePaperSubmission(getQuestions: () => Question[]) {
  const { type, backPage = 'mine', reStartExam = 0 } = usePage().query
  const mode = Number(type)
  const isRetake = Boolean(Number(reStartExam))
  const runLater = usePageTimeout()

  async function loadResult(): Promise<CertExamResult | null> {
    try {
      return await practiceCertUserExamResult({ type: mode }, { ignoreToast: true })
    } catch (error) {
      if (isRejection(error)) return null // The server has no result yet.
      throw error
    }
  }

  /**
   * Finds out whether the server has received this paper, after the response to the submission was lost. The latest
   * result may belong to an earlier paper. It belongs to this one if the wrong answers are the same.
   */
  async function wasPaperReceived(): Promise<boolean | 'unknown'> {
    const result = await loadResult()
    if (!result) return false
    const hasPassed = Boolean(result.status)
    // Nobody can retake the formal exam after passing it, so this can't be an earlier result.
    if (hasPassed && mode === EXAM_MODE.FORMAL) return true

    const wrongAnswersInResult = (result.userExamQuestionList ?? []).map(parseQuestion)
    // Without wrong answers, there is nothing to compare. Only a user who retakes the exam can have an earlier result.
    if (!wrongAnswersInResult.length) return isRetake ? 'unknown' : true
    const wrongAnswers = getQuestions().filter((question) => !isAnsweredRight(question))
    return haveSameAnswers(wrongAnswersInResult, wrongAnswers)
  }

  const sendAnswers = useSubmission({
    lockAfterSuccess: true,
    isIdempotent: true, // The server only grades the same answers again.
    send: (answers: string, signal) =>
      practiceCertSubmitExamPaper({ type: mode, userSubmitExamList: answers }, { signal }),
    lostResponseCheck: { wasReceived: wasPaperReceived },
    onSuccess: () =>
      runLater(PAUSE_BEFORE_RESULT_MS, () => replace(EXAM_PAGE.result, { type, backPage, fromPage: 'exam' })),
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

/**
 * Whether both lists contain the same questions with the same chosen options, in any order. The server sends the same
 * id as a number or as a string.
 */
function haveSameAnswers(questions: Question[], otherQuestions: Question[]): boolean {
  const otherChoices = new Map(otherQuestions.map(({ id, chosenLetters }) => [String(id), chosenLetters.join()]))
  return (
    questions.length === otherQuestions.length &&
    questions.every(({ id, chosenLetters }) => otherChoices.get(String(id)) === chosenLetters.join())
  )
}
