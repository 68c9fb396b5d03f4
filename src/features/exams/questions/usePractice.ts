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
  const bankStore = useQuestionBank()
  const { bank } = bankStore
  const answerSubmission = useAnswerSubmission(bankStore.storeAnswer)
  const { submitAnswer, findPendingAttempt } = answerSubmission
  const submitAnswerSoon = debounce(submitAnswer, CHOICE_DELAY_MS)
  const { request, isBankChangeNoticeOpen, openQuestion } = useQuestionLoader(bankStore, answerSubmission)
  /** The question on screen, with its position and, once the server has graded the answer, its verdict. */
  const attempt = request.data

  // Right after a change, a tap may still be meant for the previous question or button, so it is ignored.
  const hasJustChanged = useJustChanged(() => {
    if (!attempt.value) return undefined
    const { question } = attempt.value
    // With multiple answers, the verdict changes the button from "确定" to "下一题". With a single answer, there is no
    // button before the verdict, so the user can tap the new one immediately.
    return allowsMultipleAnswers(question) ? [question, attempt.value.verdict] : question
  })
  /** Whether the server is still grading the user's answer. */
  const isBeingGraded = computed(() => {
    if (!attempt.value) return false
    return findPendingAttempt(attempt.value.position) !== undefined
  })
  /** Whether taps on the options are ignored. */
  const isLocked = computed(() => hasJustChanged.value || isBeingGraded.value || attempt.value?.verdict !== undefined)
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
    // This also sends an unchanged choice, so that the user can try again after a failed request.
    if (!allowsMultipleAnswers(question)) submitAnswerSoon(attempt.value)
  }

  function pressMainButton() {
    if (!attempt.value || hasJustChanged.value) return
    switch (button.value?.action) {
      case 'confirm':
        void submitAnswer(attempt.value)
        break
      case 'next':
        openQuestion(attempt.value.position + 1)
        break
      case 'leave':
        void goBackOrHome()
        break
    }
  }

  /** Lets the user answer the question again after a wrong answer. */
  function clearWrongAnswer() {
    if (attempt.value?.verdict !== 'wrong') return
    // A new object, so that `hasJustChanged` notices the change.
    attempt.value.question = { ...attempt.value.question, chosenLetters: [] }
    attempt.value.verdict = undefined
    bankStore.clearAnswer(attempt.value.position)
  }

  return {
    request,
    bank,
    isBankChangeNoticeOpen,
    hasJustChanged,
    isBeingGraded,
    isLocked,
    button,
    choose,
    pressMainButton,
    openQuestion,
    clearWrongAnswer,
  }
}
