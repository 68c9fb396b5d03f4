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
   * The state of the answer to the last question, if that question allows multiple answers. The user first confirms the
   * answer with "确定", and can't change it any more. Then the button reads "提交". After a failed submission, it reads
   * "确定" again, and the user has to tap both once more.
   */
  const lastAnswerState = ref<'editable' | 'confirmed' | 'submissionFailed'>('editable')
  const isLastAnswerConfirmed = computed(() => lastAnswerState.value === 'confirmed')
  watch(isSubmitting, (isRunning) => {
    if (!isRunning && isLastAnswerConfirmed.value) lastAnswerState.value = 'submissionFailed'
  })

  // Right after a change, a tap may still be meant for the previous question or button, so it is ignored.
  const hasJustChanged = useJustChanged(() => [question.value, isLastAnswerConfirmed.value])
  /** Whether taps on the options are ignored. */
  const isLocked = computed(() => hasJustChanged.value || lastAnswerState.value !== 'editable' || isSubmitting.value)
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

  function pressMainButton() {
    if (hasJustChanged.value) return
    switch (button.value?.action) {
      case 'next':
        openNextQuestion()
        break
      case 'confirm':
        lastAnswerState.value = 'confirmed'
        break
      case 'submit':
        void submitPaper() // Does nothing while a submission is running.
        break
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
    pressMainButton,
  }
}
