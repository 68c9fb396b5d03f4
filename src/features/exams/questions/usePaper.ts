import { computed, ref, watch } from 'vue'
import { debounce, useJustChanged } from '@/composables'
import { allowsMultipleAnswers, CHOICE_DELAY_MS, getChoiceAfterTap } from './question'
import { getPaperButton } from './questionButtons'
import { usePaperRequest } from './usePaperRequest'
import { usePaperSubmission } from './usePaperSubmission'

/**
 * The paper of a mock exam or of the formal exam. It is loaded as a whole, answered question by question without a way
 * back, and submitted as a whole.
 */
export function usePaper() {
  const { request, questions, noQuestionsReason } = usePaperRequest()
  /** The number of the current question, counted from 1. */
  const position = ref(1)
  const question = computed(() => questions.value.at(position.value - 1))
  const isLast = computed(() => position.value === questions.value.length)

  const { submitPaper, isSubmitting } = usePaperSubmission(() => questions.value)
  /**
   * If the last question allows multiple answers, the user first has to confirm the answer with "确定". The button then
   * changes to "提交". After a failed submission it reads "确定" again, and the user has to tap both once more.
   */
  const isLastAnswerConfirmed = ref(false)
  watch(isSubmitting, () => {
    if (!isSubmitting.value) isLastAnswerConfirmed.value = false
  })
  /** Set with the first confirmation and never reset: after a failed submission, the answer still can't be changed. */
  const isLastAnswerLocked = ref(false)

  // Right after a change, a tap may still be meant for the previous question or button, so it is ignored.
  const hasJustChanged = useJustChanged(() => [question.value, isLastAnswerConfirmed.value])
  const isLocked = computed(() => hasJustChanged.value || isLastAnswerLocked.value || isSubmitting.value)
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
    question.value.chosenLetters = getChoiceAfterTap(question.value, letter)
    if (!allowsMultipleAnswers(question.value) && !isLast.value) openNextQuestionSoon()
  }

  /** Handles a tap on the main button below the question. */
  function pressButton() {
    if (!button.value || hasJustChanged.value) return
    if (button.value.endsSession) {
      void submitPaper() // Does nothing while a submission is running.
    } else if (isLast.value) {
      isLastAnswerConfirmed.value = true
      isLastAnswerLocked.value = true
    } else {
      openNextQuestion()
    }
  }

  return {
    request,
    noQuestionsReason,
    position,
    question,
    hasJustChanged,
    isLocked,
    isSubmitting,
    button,
    choose,
    pressButton,
  }
}
