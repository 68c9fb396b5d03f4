import { reactive, ref, watch } from 'vue'
import { practiceCertQuestionDetail } from '@/apis/certificate'
import { createSilentError, getUnshownMessage, RequestError, requireData } from '@/apis/http'
import { useRequest } from '@/composables'
import { toast } from '@/platform/feedback'
import { createUnreadableError, parseQuestion } from './question'
import type { PracticeStep } from './useJudgement'
import type { QuestionBank } from './useQuestionBank'

export const BANK_CHANGED_MESSAGE = '题库变更，请重新开始题库练习'

/**
 * Loads the questions of the bank one by one. `pendingSteps` contains the questions whose answers are being judged.
 * They aren't loaded again, so that their verdict appears when it arrives.
 */
export function usePracticeSteps({ bank, loadBank }: QuestionBank, pendingSteps: Map<number, PracticeStep>) {
  /** The server has replaced the question bank, and the user hasn't confirmed the message about it yet. */
  const hasBankChanged = ref(false)
  /** The position of the question that is loaded next. */
  let requestedPosition = 1
  /** Until the first question is loaded, each attempt loads the bank as well. */
  let hasStarted = false

  const request = useRequest(async () => {
    if (!hasStarted) await startWithBank()
    const loadedStep = await loadStep(requestedPosition)
    hasStarted = true
    return loadedStep
  })
  const step = request.data
  watch(request.error, (error) => {
    // Without a question on screen, the page itself shows the error.
    if (error && step.value) toast(getUnshownMessage(error))
  })

  async function startWithBank() {
    requestedPosition = await loadBank()
    pendingSteps.clear()
  }

  async function loadStep(position: number): Promise<PracticeStep> {
    const response = requireData(await practiceCertQuestionDetail({ index: position, questionBankId: bank.id }))
    if (response.questionBankChange) return restartWithNewBank()
    const isAfterEnd = response.last
    // After the last question, practice begins again with the first one.
    if (isAfterEnd && position > 1) return loadStep(1)
    if (isAfterEnd) throw bank.questionCount ? createUnreadableError() : new RequestError('题库暂无题目')

    const pendingStep = pendingSteps.get(position)
    if (pendingStep) return pendingStep
    const { userAnswer, isRight } = bank.entries[position - 1] ?? {}
    const question = parseQuestion({ ...response, userAnswers: userAnswer })
    const isAnswered = question.chosenLetters.length > 0
    const verdict = isRight ? 'right' : 'wrong'
    return reactive<PracticeStep>({ position, question, verdict: isAnswered ? verdict : undefined })
  }

  async function restartWithNewBank(): Promise<PracticeStep> {
    hasBankChanged.value = true
    const oldBankId = bank.id
    await startWithBank()
    if (bank.id === oldBankId) throw createSilentError(BANK_CHANGED_MESSAGE)
    step.value = undefined // The question belongs to the old bank.
    return loadStep(requestedPosition)
  }

  function openQuestion(position: number) {
    if (position > bank.questionCount) return
    requestedPosition = position
    void request.reload()
  }

  return { request, hasBankChanged, openQuestion }
}
