import { computed } from 'vue'
import { debounce, useJustChanged } from '@/composables'
import { goBackOrHome } from '@/services/leavePage'
import { allowsMultipleAnswers, CHOICE_DELAY_MS, getChoiceAfterTap } from './question'
import { getPracticeButton } from './questionButtons'
import { useAnswerSubmission } from './useAnswerSubmission'
import { useQuestionBank } from './useQuestionBank'
import { useQuestionLoader } from './useQuestionLoader'

/**
 * Practice with the question bank. The user sees after each answer whether it is right, and can repeat wrong answers.
 */
export function usePractice() {
  const questionBank = useQuestionBank()
  const { bank, storeAnswer, clearAnswer } = questionBank
  const { pendingAttempts, submitAnswer } = useAnswerSubmission(storeAnswer)
  const submitAnswerSoon = debounce(submitAnswer, CHOICE_DELAY_MS)
  const { request, isBankChangeNoticeOpen, openQuestion } = useQuestionLoader(questionBank, pendingAttempts)
  /** The question on screen, with its position and, once the server has graded the answer, its verdict. */
  const attempt = request.data

  // Right after a change, a tap may still be meant for the previous question or button, so it is ignored. The verdict
  // changes the button only if the question allows multiple answers. Otherwise there is no button before the verdict.
  const hasJustChanged = useJustChanged(() => {
    const question = attempt.value?.question
    const verdict = question && allowsMultipleAnswers(question) ? attempt.value?.verdict : undefined
    return [question, verdict]
  })
  const isLocked = computed(() => {
    if (hasJustChanged.value || !attempt.value) return true
    const isGraded = attempt.value.verdict !== undefined
    return isGraded || pendingAttempts.has(attempt.value.position)
  })
  const button = computed(() => {
    if (!attempt.value) return undefined
    const { question, verdict, position } = attempt.value
    const isLast = position >= bank.questionCount
    return getPracticeButton(question, { isGraded: verdict !== undefined, isLast })
  })

  function choose(letter: string) {
    if (!attempt.value || isLocked.value) return
    const { question } = attempt.value
    question.chosenLetters = getChoiceAfterTap(question, letter)
    // After a failed request, a tap on the same option sends the answer again.
    if (!allowsMultipleAnswers(question)) submitAnswerSoon(attempt.value)
  }

  /** Handles a tap on the main button below the question. */
  function pressButton() {
    if (!attempt.value || !button.value || hasJustChanged.value) return
    const { verdict, position } = attempt.value
    if (button.value.endsSession) {
      void goBackOrHome()
    } else if (verdict) {
      openQuestion(position + 1)
    } else {
      void submitAnswer(attempt.value) // Does nothing while the server is grading this answer.
    }
  }

  /** Lets the user answer again after a wrong answer. */
  function reselect() {
    if (attempt.value?.verdict !== 'wrong') return
    // A new object, so that `hasJustChanged` notices the change.
    attempt.value.question = { ...attempt.value.question, chosenLetters: [] }
    attempt.value.verdict = undefined
    clearAnswer(attempt.value.position)
  }

  return {
    request,
    bank,
    isBankChangeNoticeOpen,
    hasJustChanged,
    isLocked,
    button,
    choose,
    pressButton,
    openQuestion,
    reselect,
  }
}
