import { computed } from 'vue'
import { debounce, useJustChanged } from '@/composables'
import { goBackOrHome } from '@/services/leavePage'
import { CHOICE_DELAY_MS, chooseLetter, getPracticeButton, isMultipleChoice } from './question'
import { useJudgement } from './useJudgement'
import { usePracticeSteps } from './usePracticeSteps'
import { useQuestionBank } from './useQuestionBank'

/** The `status` of a question in the bank that the user hasn't answered. */
const UNANSWERED = 0
/** The server sends and expects answers as JSON strings. */
const NO_ANSWER = '[]'

/**
 * Practice with the question bank. The user sees after each answer whether it is right, and can repeat wrong answers.
 */
export function usePractice() {
  const questionBank = useQuestionBank()
  const { bank, updateEntry } = questionBank
  const { pendingSteps, submitAnswer } = useJudgement(updateEntry)
  const submitAnswerSoon = debounce(submitAnswer, CHOICE_DELAY_MS)
  const { request, hasBankChanged, openQuestion } = usePracticeSteps(questionBank, pendingSteps)
  const step = request.data

  // The user may have meant a tap for the previous question, or for the button that was there before the verdict. A
  // single choice has no button before the verdict, so there the verdict doesn't matter.
  const hasJustChanged = useJustChanged(() => {
    const question = step.value?.question
    const verdict = question && isMultipleChoice(question) ? step.value?.verdict : undefined
    return [question, verdict]
  })
  const isLocked = computed(() => {
    if (hasJustChanged.value || !step.value) return true
    return Boolean(step.value.verdict) || pendingSteps.has(step.value.position)
  })
  const button = computed(() => {
    if (!step.value) return undefined
    const { question, verdict, position } = step.value
    return getPracticeButton(question, { isJudged: Boolean(verdict), isLast: position >= bank.questionCount })
  })

  function choose(letter: string) {
    if (!step.value || isLocked.value) return
    const { question } = step.value
    question.chosenLetters = chooseLetter(question, letter)
    // After a failed request, a tap on the same option sends the answer again.
    if (!isMultipleChoice(question)) submitAnswerSoon(step.value)
  }

  /** Handles a tap on the button below the question. */
  function pressButton() {
    const currentStep = step.value
    if (!currentStep || hasJustChanged.value) return
    if (!currentStep.verdict) void submitAnswer(currentStep)
    else if (currentStep.position < bank.questionCount) openQuestion(currentStep.position + 1)
    else void goBackOrHome()
  }

  /**
   * Lets the user answer again after a wrong answer. The server keeps the wrong answer until it receives the new one.
   */
  function reselect() {
    const currentStep = step.value
    if (currentStep?.verdict !== 'wrong') return
    // A new object, so that `hasJustChanged` notices the change.
    currentStep.question = { ...currentStep.question, chosenLetters: [] }
    currentStep.verdict = undefined
    updateEntry(currentStep.position, { status: UNANSWERED, userAnswer: NO_ANSWER })
  }

  return {
    request,
    bank,
    hasBankChanged,
    hasJustChanged,
    isLocked,
    button,
    choose,
    pressButton,
    openQuestion,
    reselect,
  }
}
