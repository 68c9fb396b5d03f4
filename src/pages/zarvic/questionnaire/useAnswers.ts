import { computed, ref, watch } from 'vue'
import { useDraft } from '@/composables'
import { areAnswersEqual, restoreQuestionnaireAnswers, type Answer } from './answers'
import type { QuestionnairePage } from './useQuestionnairePage'

/**
 * The answers that the page shows: the draft until the submission, and then the answers that the server has accepted.
 *
 * The server accepts only the first submission. If the student made that on another phone, this phone may still have a
 * draft with other answers. The student can then look at this draft, but can't submit it.
 */
export function useAnswers({ scope, questionnaire, isReadonlyLink }: QuestionnairePage) {
  const getDraftKey = () => (scope ? `questionnaire:${scope.activityId}:${scope.zarvicContentId}` : undefined)
  const draft = useDraft<Answer[]>(getDraftKey, () => [])
  const draftAnswers = draft.content
  /** `useQuestionnaireSubmission` sets this to true when the student has completed the questionnaire. */
  const isReadonly = ref(isReadonlyLink)
  /** `undefined` until the student has submitted the questionnaire. */
  const acceptedAnswers = ref<Answer[]>()
  /**
   * The server has kept other answers than those on this phone. This stays true after the student has discarded the
   * draft.
   */
  const wasSubmittedElsewhere = ref(false)

  const hasUnsentDraft = computed(() => acceptedAnswers.value !== undefined && draftAnswers.value.length > 0)
  /** Whether the student has chosen to see the unsent draft instead of the accepted answers. */
  const isDraftSelected = ref(false)
  const answers = computed(() => {
    if (isDraftSelected.value) return draftAnswers.value
    return acceptedAnswers.value ?? draftAnswers.value
  })

  watch(
    questionnaire,
    (newQuestionnaire) => {
      if (!newQuestionnaire) return
      const { topics: questions, initialAnswers } = newQuestionnaire
      // Answers belong to the question at the same position. With another number of questions, they can't be assigned.
      const fitsQuestions = draftAnswers.value.length === questions.length
      if (fitsQuestions) draftAnswers.value = restoreQuestionnaireAnswers(questions, draftAnswers.value)
      else draft.clear()

      if (!isReadonly.value) {
        draft.mergeServerDraft(initialAnswers) // Keeps what the student has answered on this phone.
      } else if (!acceptedAnswers.value) {
        setAcceptedAnswers(initialAnswers)
      }
    },
    // The page must never combine new questions with the answers to the previous ones.
    { flush: 'sync' },
  )

  function setAnswer(questionIndex: number, newAnswer: Answer) {
    draftAnswers.value = answers.value.map((answer, index) => (index === questionIndex ? newAnswer : answer))
    // If the server has accepted the answers, but the questionnaire isn't marked as completed yet, the student can
    // still change them. They then have to be submitted again.
    acceptedAnswers.value = undefined
  }

  /** Call this with the answers that the server has. Deletes the draft, unless it contains other answers. */
  function setAcceptedAnswers(newAcceptedAnswers: Answer[]) {
    const hasDraft = draftAnswers.value.length > 0
    wasSubmittedElsewhere.value = hasDraft && !areAnswersEqual(newAcceptedAnswers, draftAnswers.value)
    acceptedAnswers.value = newAcceptedAnswers
    if (!wasSubmittedElsewhere.value) draft.clear()
  }

  function discardDraft() {
    isDraftSelected.value = false
    draft.clear()
  }

  return {
    answers,
    setAnswer,
    acceptedAnswers,
    setAcceptedAnswers,
    isReadonly,
    wasSubmittedElsewhere,
    hasUnsentDraft,
    isDraftSelected,
    discardDraft,
    isStorageFull: draft.isStorageFull,
  }
}
export type AnswerState = ReturnType<typeof useAnswers>
