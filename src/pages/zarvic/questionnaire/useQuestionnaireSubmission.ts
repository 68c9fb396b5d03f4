import { computed, ref } from 'vue'
import { mayHaveSucceeded } from '@/apis/http'
import { saveQuestionnaireAnswer, updateZarvicContentProgress } from '@/apis/programme'
import { useAction, usePageTimeout, useSubmission } from '@/composables'
import { ALREADY_SUBMITTED_MESSAGE, STORAGE_FULL_MESSAGE } from '@/features/programme/errors'
import { openLoginIfRequired } from '@/features/programme/routes'
import { toast } from '@/platform/feedback'
import { areSameAnswers, findMissingRequiredQuestion, type Answer } from './answers'
import type { AnswerState } from './useAnswers'
import { loadSavedAnswers, type QuestionnairePage } from './useQuestionnairePage'

/** The server's code for a second submission. It keeps the first one. */
const ALREADY_ANSWERED = 350092
const SUCCESS_READING_MS = 700

/**
 * Submits the answers, and then marks the questionnaire as completed. If only the second step fails, a retry skips the
 * first. `scrollToTopic` is called with the index of a required topic that the student has left out.
 */
export function useQuestionnaireSubmission(
  { scope, questionnaire, leavePage }: QuestionnairePage,
  { answers, acceptedAnswers, showAcceptedAnswers, isReadonly, isSuperseded, isStorageFull }: AnswerState,
  scrollToTopic: (index: number) => void,
) {
  const runLater = usePageTimeout()
  /** The index of the required topic that the student has left out, or -1. */
  const missingIndex = ref(-1)
  const submissionError = ref('')
  const errorMessage = computed(() => submissionError.value || (isStorageFull.value ? STORAGE_FULL_MESSAGE : ''))
  const loadOwnAnswers = () => loadSavedAnswers(scope!, questionnaire.value!.topics)

  const submission = useSubmission({
    isIdempotent: true, // The server rejects a second submission.
    send: (sentAnswers: Answer[], signal) =>
      saveQuestionnaireAnswer({ ...scope, content: JSON.stringify(sentAnswers) }, { signal }),
    lostResponseCheck: {
      async wasReceived(sentAnswers) {
        const savedAnswers = await loadOwnAnswers()
        return savedAnswers !== undefined && areSameAnswers(savedAnswers, sentAnswers)
      },
    },
    async onRejected(rejection, sentAnswers) {
      if (openLoginIfRequired(rejection)) return
      const earlierAnswers = rejection.code === ALREADY_ANSWERED ? await loadEarlierAnswers(sentAnswers) : undefined
      if (earlierAnswers) showAcceptedAnswers(earlierAnswers)
      else submissionError.value = '提交未能完成，作答仍保留在当前页面，请稍后重试。'
    },
    onSuccess: showAcceptedAnswers,
  })

  /**
   * Loads the answers that the server has kept instead of `rejectedAnswers`. If the server has none that can be read,
   * returns `rejectedAnswers`, so that the student can go on. Resolves with `undefined` if there is no connection.
   */
  async function loadEarlierAnswers(rejectedAnswers: Answer[]): Promise<Answer[] | undefined> {
    try {
      return (await loadOwnAnswers()) ?? rejectedAnswers
    } catch (error) {
      return mayHaveSucceeded(error) ? undefined : rejectedAnswers
    }
  }

  /** Returns whether all required topics have an answer. If not, scrolls to the first one without, and says so. */
  function validate(): boolean {
    missingIndex.value = findMissingRequiredQuestion(questionnaire.value!.topics, answers.value)
    if (missingIndex.value < 0) return true
    submissionError.value = `请先完成第 ${missingIndex.value + 1} 题`
    scrollToTopic(missingIndex.value)
    return false
  }

  /** Call this when the student has changed the answer to a topic. */
  function clearError(topicIndex: number) {
    submissionError.value = ''
    if (missingIndex.value === topicIndex) missingIndex.value = -1
  }

  const submit = useAction(async () => {
    if (!acceptedAnswers.value) {
      if (!validate()) return
      submissionError.value = ''
      await submission(answers.value)
    }
    const wasAccepted = acceptedAnswers.value !== undefined
    if (wasAccepted) await completeQuestionnaire()
  })

  async function completeQuestionnaire() {
    submissionError.value = ''
    try {
      const { zarvicContentId, activityId } = scope!
      await updateZarvicContentProgress(zarvicContentId, { activityId, completionStatus: 'COMPLETED' })
    } catch {
      submissionError.value = '答案已保存，学习进度暂未同步，请点击重试。'
      return
    }
    isReadonly.value = true
    if (isSuperseded.value) {
      toast(ALREADY_SUBMITTED_MESSAGE)
    } else {
      toast('问卷已提交', undefined, 'success')
      runLater(SUCCESS_READING_MS, leavePage)
    }
  }

  const submitLabel = computed(() => {
    const isRunning = submit.isRunning.value
    if (acceptedAnswers.value) return isRunning ? '正在同步进度' : '重试同步进度'
    return isRunning ? '正在提交' : '提交问卷'
  })
  return { submit, submitLabel, missingIndex, errorMessage, clearError }
}
