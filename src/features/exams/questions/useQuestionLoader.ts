import { reactive, ref, watch } from 'vue'
import { practiceCertQuestionDetail } from '@/apis/certificate'
import { createSilentError, getUnshownMessage, RequestError, requireData } from '@/apis/http'
import { useRequest } from '@/composables'
import { toast } from '@/platform/feedback'
import { createUnreadableError, parseQuestion } from './question'
import type { QuestionAttempt } from './useAnswerSubmission'
import type { QuestionBankStore } from './useQuestionBank'

export const BANK_CHANGED_MESSAGE = '题库变更，请重新开始题库练习'

/**
 * Loads the questions of the bank one by one. `pendingAttempts` contains the questions whose answers the server is
 * grading. If the user returns to one of them, the same object is shown again, so that its verdict appears when it
 * arrives.
 */
export function useQuestionLoader(
  { bank, loadBank }: QuestionBankStore,
  pendingAttempts: Map<number, QuestionAttempt>,
) {
  /** Tells the user that the server has replaced the questions. The page closes the notice. */
  const isBankChangeNoticeOpen = ref(false)
  /** The position of the question that is loaded next. */
  let requestedPosition = 1
  /** Until the first question has been loaded, each request loads the bank as well. */
  let hasStarted = false

  const request = useRequest(async () => {
    if (!hasStarted) await reloadBankAndPosition()
    const loadedAttempt = await loadAttempt(requestedPosition)
    hasStarted = true
    return loadedAttempt
  })
  const currentAttempt = request.data
  watch(request.error, (error) => {
    // Without a question on screen, the page itself shows the error.
    if (error && currentAttempt.value) toast(getUnshownMessage(error))
  })

  async function reloadBankAndPosition() {
    requestedPosition = await loadBank()
    pendingAttempts.clear()
  }

  async function loadAttempt(position: number): Promise<QuestionAttempt> {
    const requestedBankId = bank.id
    const response = requireData(await practiceCertQuestionDetail({ index: position, questionBankId: requestedBankId }))
    if (response.questionBankChange) return restartWithNewBank(requestedBankId)
    const isAfterEnd = response.last
    if (isAfterEnd) {
      // A user who has answered the last question resumes after the end, and starts again with the first question.
      if (position > 1) return loadAttempt(1)
      throw bank.questionCount ? createUnreadableError() : new RequestError('题库暂无题目')
    }

    // Only now, because the response also tells whether the bank has changed.
    const pendingAttempt = pendingAttempts.get(position)
    if (pendingAttempt) return pendingAttempt
    const { userAnswer, isRight } = bank.entries[position - 1] ?? {}
    const question = parseQuestion({ ...response, userAnswers: userAnswer })
    let verdict: QuestionAttempt['verdict']
    const wasAnswered = question.chosenLetters.length > 0
    if (wasAnswered) verdict = isRight ? 'right' : 'wrong'
    return reactive<QuestionAttempt>({ position, question, verdict })
  }

  /** `oldBankId` is the id that the server has rejected. Another request may have loaded the new bank since. */
  async function restartWithNewBank(oldBankId: number): Promise<QuestionAttempt> {
    isBankChangeNoticeOpen.value = true
    await reloadBankAndPosition()
    // The server says that the bank has changed, but still returns the old one. Going on would repeat this forever.
    if (bank.id === oldBankId) throw createSilentError(BANK_CHANGED_MESSAGE)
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
