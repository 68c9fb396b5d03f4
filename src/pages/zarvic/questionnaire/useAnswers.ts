import { computed, readonly, ref, watch } from 'vue'
import type { QuestionnaireQuestion } from '@/apis/records/practice'
import { useDraft } from '@/composables'
import { areAnswersEqual, parseStoredAnswers, type Answer } from './answers'
import type { QuestionnairePage } from './useQuestionnairePage'

/**
 * The answers that the page shows. A questionnaire goes through three states:
 * 1. The student fills it in. The answers are a draft on this phone, and `acceptedAnswers` is `undefined`.
 * 2. The server has the answers, which are now in `acceptedAnswers`. The app still has to mark the questionnaire as
 *    completed, and the student can retry that if it fails.
 * 3. The questionnaire is completed, and `isReadonly` is true.
 *
 * The server keeps the first submission, and rejects all others. If the student made the first one on another phone,
 * this phone may still have a draft with other answers. The student can then look at this draft, but can't submit it.
 */
export function useAnswers({ scope, questionnaire, isReadonlyLink }: QuestionnairePage) {
  // `zarvicContentId` identifies the questionnaire as a part of the class programme.
  const getDraftKey = () => (scope ? `questionnaire:${scope.activityId}:${scope.zarvicContentId}` : undefined)
  const draft = useDraft<Answer[]>(getDraftKey, () => [])
  const draftAnswers = draft.content
  const isReadonly = ref(isReadonlyLink)
  /** The answers that the server has. `undefined` until the student has submitted the questionnaire. */
  const acceptedAnswers = ref<Answer[]>()
  /**
   * Whether the accepted answers differ from the draft, and therefore come from another submission. This stays true
   * after the student has discarded the draft, because the page still explains it.
   */
  const wasSubmittedElsewhere = ref(false)

  /** Whether this phone still has a draft, although the server has other answers. */
  const hasUnsentDraft = computed(() => acceptedAnswers.value !== undefined && draftAnswers.value.length > 0)
  /** Whether the student has chosen to see the unsent draft instead of the accepted answers. The page sets this. */
  const isDraftSelected = ref(false)
  const answers = computed(() => {
    if (isDraftSelected.value) return draftAnswers.value
    return acceptedAnswers.value ?? draftAnswers.value
  })

  watch(
    questionnaire,
    (newQuestionnaire) => {
      if (!newQuestionnaire) return
      const { questions, initialAnswers } = newQuestionnaire
      restoreDraft(questions)
      // The student has submitted the answers on this page, and has logged in again since.
      if (acceptedAnswers.value) return
      if (isReadonly.value) setAcceptedAnswers(initialAnswers)
      else draft.mergeServerDraft(initialAnswers) // Keeps what the student has answered on this phone.
    },
    // The page must never combine new questions with the answers to the previous ones.
    { flush: 'sync' },
  )

  /** Adapts the draft to the questions, or deletes it if that isn't possible. */
  function restoreDraft(questions: QuestionnaireQuestion[]) {
    // Answers belong to the question at the same position. With another number of questions, they can't be assigned.
    const fitsQuestions = draftAnswers.value.length === questions.length
    if (fitsQuestions) draftAnswers.value = parseStoredAnswers(questions, draftAnswers.value)
    else draft.clear()
  }

  /** Changes the answer to one question. The page prevents this once the student can't submit the answers any more. */
  function setAnswer(questionIndex: number, newAnswer: Answer) {
    draftAnswers.value = answers.value.map((answer, index) => (index === questionIndex ? newAnswer : answer))
    // In state 2, this returns to state 1: the student submits the changed answers, and the server decides whether they
    // still count. If it rejects them, the page shows those that the server has kept.
    acceptedAnswers.value = undefined
  }

  /** Shows answers that the server has of the student. Deletes the draft, unless it contains other answers. */
  function setAcceptedAnswers(newAcceptedAnswers: Answer[]) {
    const hasDraft = draftAnswers.value.length > 0
    wasSubmittedElsewhere.value = hasDraft && !areAnswersEqual(newAcceptedAnswers, draftAnswers.value)
    acceptedAnswers.value = newAcceptedAnswers
    if (!wasSubmittedElsewhere.value) draft.clear()
  }

  function markCompleted() {
    isReadonly.value = true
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
    isReadonly: readonly(isReadonly),
    markCompleted,
    wasSubmittedElsewhere,
    hasUnsentDraft,
    isDraftSelected,
    discardDraft,
    isStorageFull: draft.isStorageFull,
  }
}

export type AnswerState = ReturnType<typeof useAnswers>
