import { reactive, ref, watch } from 'vue'
import { practiceCertQuestionDetail } from '@/apis/certificate'
import { createSilentError, getMessageToShow, RequestError, requireData } from '@/apis/http'
import type { PracticeQuestion } from '@/apis/records/exams'
import { useRequest } from '@/composables'
import { toast } from '@/platform/feedback'
import { createInvalidQuestionError, parseQuestion } from './question'
import type { AnswerSubmission, QuestionAttempt } from './useAnswerSubmission'
import type { QuestionBankStore } from './useQuestionBank'

export const BANK_CHANGED_MESSAGE = '题库变更，请重新开始题库练习'

/**
 * Loads the questions of the bank one by one. If the user returns to a question whose answer the server is still
 * grading, the same object is shown again, so that its verdict appears when it arrives.
 */
export function useQuestionLoader(
  { bank, loadBank }: QuestionBankStore,
  { findPendingAttempt, ignorePendingAnswers }: Pick<AnswerSubmission, 'findPendingAttempt' | 'ignorePendingAnswers'>,
) {
  /** Whether a notice tells the user that the server has replaced the questions. The page closes it. */
  const isBankChangeNoticeOpen = ref(false)
  /** The position of the question that is loaded next. */
  let requestedPosition = 1
  /** Whether a question has been loaded. Until then, each request loads the bank as well. */
  let hasLoadedQuestion = false

  const request = useRequest(async () => {
    if (!hasLoadedQuestion) await reloadBankAndPosition()
    const loadedAttempt = await loadAttempt(requestedPosition)
    hasLoadedQuestion = true
    return loadedAttempt
  })
  const currentAttempt = request.data
  watch(request.error, (error) => {
    // Without a question on screen, the page itself shows the error.
    if (error && currentAttempt.value) toast(getMessageToShow(error))
  })

  async function reloadBankAndPosition() {
    requestedPosition = await loadBank()
    ignorePendingAnswers()
  }

  async function loadAttempt(position: number): Promise<QuestionAttempt> {
    const requestedBankId = bank.id
    const response = requireData(await practiceCertQuestionDetail({ index: position, questionBankId: requestedBankId }))
    if (response.questionBankChange) return restartWithNewBank(requestedBankId)
    const isAfterEnd = response.last
    if (isAfterEnd) {
      if (bank.questionCount === 0) throw new RequestError('题库暂无题目')
      // The server has no first question, although the bank isn't empty.
      if (position === 1) throw createInvalidQuestionError()
      // A user who has answered the last question resumes after the end, and starts again with the first question.
      return loadAttempt(1)
    }
    // A pending question is requested as well, because the response also tells whether the bank has changed.
    return findPendingAttempt(position) ?? createAttempt(position, response)
  }

  /**
   * Creates an attempt at a question. If the user has answered it before, the attempt contains that answer and its
   * verdict.
   */
  function createAttempt(position: number, response: PracticeQuestion): QuestionAttempt {
    const { userAnswer, isRight } = bank.entries[position - 1] ?? {}
    const question = parseQuestion({ ...response, userAnswers: userAnswer })
    let verdict: QuestionAttempt['verdict']
    const wasAnswered = question.chosenLetters.length > 0
    if (wasAnswered) verdict = isRight ? 'right' : 'wrong'
    return reactive<QuestionAttempt>({ position, question, verdict })
  }

  /**
   * Starts again with the new bank, because the server has rejected `rejectedBankId`. By now, `bank` may already
   * contain the new bank, because another request has loaded it.
   */
  async function restartWithNewBank(rejectedBankId: number): Promise<QuestionAttempt> {
    isBankChangeNoticeOpen.value = true
    await reloadBankAndPosition()
    // The server says that the bank has changed, but still returns the old one. Going on would repeat this forever.
    if (bank.id === rejectedBankId) throw createSilentError(BANK_CHANGED_MESSAGE)
    currentAttempt.value = undefined // The question belongs to the old bank.
    return loadAttempt(requestedPosition)
  }

  function openQuestion(position: number) {
    if (position > bank.questionCount) return
    requestedPosition = position
    void request.reload()
  }

  return { request, isBankChangeNoticeOpen, openQuestion }
}
