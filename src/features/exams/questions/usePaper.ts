import { computed, ref, watch } from 'vue'
import { debounce, useJustChanged } from '@/composables'
import { CHOICE_DELAY_MS, chooseLetter, getPaperButton, isMultipleChoice } from './question'
import { usePaperRequest } from './usePaperRequest'
import { usePaperSubmission } from './usePaperSubmission'

/**
 * The paper of a mock exam or of the formal exam. It is loaded as a whole, answered question by question without a way
 * back, and submitted as a whole.
 */
export function usePaper() {
  const { request, questions, obstacle } = usePaperRequest()
  /** The number of the current question, counted from 1. */
  const position = ref(1)
  const question = computed(() => questions.value.at(position.value - 1))
  const isLast = computed(() => position.value === questions.value.length)

  const { submitPaper, isSubmitting } = usePaperSubmission(() => questions.value)
  /**
   * If the last question is a multiple choice, the user has to confirm the answer before the button to submit the paper
   * appears. After a failed submission, the user has to confirm again.
   */
  const isLastAnswerConfirmed = ref(false)
  /** Set with the first confirmation, and never reset. The answer to the last question can't be changed any more. */
  const isLastAnswerFinal = ref(false)
  watch(isSubmitting, () => {
    if (!isSubmitting.value) isLastAnswerConfirmed.value = false
  })

  const hasJustChanged = useJustChanged(() => [question.value, isLastAnswerConfirmed.value])
  const isLocked = computed(() => hasJustChanged.value || isLastAnswerFinal.value || isSubmitting.value)
  const button = computed(() => {
    if (!question.value) return undefined
    return getPaperButton(question.value, { isConfirmed: isLastAnswerConfirmed.value, isLast: isLast.value })
  })

  function openNextQuestion() {
    position.value++
  }
  const openNextQuestionSoon = debounce(openNextQuestion, CHOICE_DELAY_MS)

  function choose(letter: string) {
    if (!question.value || isLocked.value) return
    question.value.chosenLetters = chooseLetter(question.value, letter)
    if (!isMultipleChoice(question.value) && !isLast.value) openNextQuestionSoon()
  }

  /** Handles a tap on the button below the question. */
  function pressButton() {
    if (!button.value || hasJustChanged.value) return
    if (button.value.isFinal) {
      void submitPaper()
    } else if (isLast.value) {
      isLastAnswerConfirmed.value = true
      isLastAnswerFinal.value = true
    } else {
      openNextQuestion()
    }
  }

  return { request, obstacle, position, question, hasJustChanged, isLocked, isSubmitting, button, choose, pressButton }
}
