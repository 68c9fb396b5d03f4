import { computed, ref, watch } from 'vue'
import { useDraft } from '@/composables'
import { areSameAnswers, restoreQuestionnaireAnswers, type Answer } from './answers'
import type { QuestionnairePage } from './useQuestionnairePage'

/**
 * The answers that the page shows: the draft until the student has submitted the questionnaire, and then the answers
 * that the server has accepted. The server accepts only one submission. So if the student has answered the
 * questionnaire on another phone before, this phone can still have a draft with other answers, which the student can
 * look at.
 */
export function useAnswers({ scope, questionnaire, isOpenedReadonly }: QuestionnairePage) {
  const getDraftKey = () => (scope ? `questionnaire:${scope.activityId}:${scope.zarvicContentId}` : undefined)
  const draft = useDraft<Answer[]>(getDraftKey, () => [])
  const draftAnswers = draft.content
  /** `useQuestionnaireSubmission` sets this to true when the student has completed the questionnaire. */
  const isReadonly = ref(isOpenedReadonly)
  /** `undefined` until the student has submitted the questionnaire. */
  const acceptedAnswers = ref<Answer[]>()
  /** The server has kept earlier answers instead of those from this page. */
  const isSuperseded = ref(false)

  const hasUnsentDraft = computed(() => acceptedAnswers.value !== undefined && draftAnswers.value.length > 0)
  /** Whether the student has chosen to see this draft instead of the accepted answers. */
  const showsDraft = ref(false)
  const answers = computed(() => {
    if (showsDraft.value) return draftAnswers.value
    return acceptedAnswers.value ?? draftAnswers.value
  })

  watch(
    questionnaire,
    (newQuestionnaire) => {
      if (!newQuestionnaire) return
      const { topics, initialAnswers } = newQuestionnaire
      // The position of an answer says to which topic it belongs. So a draft for other topics is useless.
      const hasSameTopics = draftAnswers.value.length === topics.length
      if (hasSameTopics) draftAnswers.value = restoreQuestionnaireAnswers(topics, draftAnswers.value)
      else draft.clear()
      if (!isReadonly.value) draft.mergeServerDraft(initialAnswers)
      else if (!acceptedAnswers.value) showAcceptedAnswers(initialAnswers)
    },
    // The page must never combine new topics with the answers to the previous ones.
    { flush: 'sync' },
  )

  function setAnswer(index: number, newAnswer: Answer) {
    draftAnswers.value = answers.value.map((answer, answerIndex) => (answerIndex === index ? newAnswer : answer))
    acceptedAnswers.value = undefined // The changed answers have to be submitted again.
  }

  /** Shows the answers that the server has. The draft stays if it contains other answers. */
  function showAcceptedAnswers(newAcceptedAnswers: Answer[]) {
    const hasDraft = draftAnswers.value.length > 0
    isSuperseded.value = hasDraft && !areSameAnswers(newAcceptedAnswers, draftAnswers.value)
    acceptedAnswers.value = newAcceptedAnswers
    if (!isSuperseded.value) draft.clear()
  }

  function discardDraft() {
    showsDraft.value = false
    draft.clear()
  }

  return {
    answers,
    setAnswer,
    acceptedAnswers,
    showAcceptedAnswers,
    isReadonly,
    isSuperseded,
    hasUnsentDraft,
    showsDraft,
    discardDraft,
    isStorageFull: draft.isStorageFull,
  }
}
export type AnswerState = ReturnType<typeof useAnswers>
