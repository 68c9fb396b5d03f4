import { computed, ref } from 'vue'
import { saveQuestionnaireAnswer, updateZarvicContentProgress } from '@/apis/programme'
import { useAction, usePageTimeout, useSubmission } from '@/composables'
import { ALREADY_SUBMITTED_MESSAGE, STORAGE_FULL_MESSAGE, ZarvicError } from '@/features/programme/errors'
import { openLoginIfRequired } from '@/features/programme/routes'
import { toast } from '@/platform/feedback'
import { areAnswersEqual, createEmptyAnswers, findMissingRequiredQuestion, type Answer } from './answers'
import type { AnswerState } from './useAnswers'
import { loadSavedAnswers, type QuestionnairePage } from './useQuestionnairePage'

/** The server's code if the student has submitted the questionnaire before. The server keeps the first submission. */
const ALREADY_ANSWERED_CODE = 350092
const SUBMISSION_FAILED_MESSAGE = '提交未能完成，作答仍保留在当前页面，请稍后重试。'

/** How long the student can read the success message before the page closes. */
const SUCCESS_MESSAGE_MS = 700

/**
 * Submits the answers, and then marks the questionnaire as completed. If only the second step fails, a retry skips the
 * first. `scrollToQuestion` is called with the index of a required question that the student has left out.
 */
export function useQuestionnaireSubmission(
  { scope, questionnaire, leavePage }: QuestionnairePage,
  answerState: AnswerState,
  scrollToQuestion: (index: number) => void,
) {
  const { answers, acceptedAnswers, setAcceptedAnswers, wasSubmittedElsewhere } = answerState
  const runLater = usePageTimeout()
  /** The index of the required question that the student has left out, or -1. */
  const missingIndex = ref(-1)
  const submissionError = ref('')
  const errorMessage = computed(() => {
    if (submissionError.value) return submissionError.value
    return answerState.isStorageFull.value ? STORAGE_FULL_MESSAGE : ''
  })

  // The submit button only appears once the questionnaire is loaded, so `scope` and `questionnaire` are set below.
  const submit = useAction(async () => {
    if (!acceptedAnswers.value) {
      if (!checkRequiredQuestions()) return
      submissionError.value = ''
      await sendAnswers(answers.value)
    }
    // Unless that has failed, `sendAnswers` has set `acceptedAnswers`.
    if (acceptedAnswers.value) await completeQuestionnaire()
  })

  /**
   * Returns whether all required questions are answered. If not, scrolls to the first that isn't, and shows an error.
   */
  function checkRequiredQuestions(): boolean {
    missingIndex.value = findMissingRequiredQuestion(questionnaire.value!.questions, answers.value)
    if (missingIndex.value < 0) return true
    submissionError.value = `请先完成第 ${missingIndex.value + 1} 题`
    scrollToQuestion(missingIndex.value)
    return false
  }

  const loadServerAnswers = () => loadSavedAnswers(scope!, questionnaire.value!.questions)
  const sendAnswers = useSubmission({
    isSafeToResend: true, // Sending the answers twice does no harm, because the server rejects the second submission.
    send: (sentAnswers: Answer[], signal) =>
      saveQuestionnaireAnswer({ ...scope, content: JSON.stringify(sentAnswers) }, { signal }),
    lostResponseCheck: {
      async wasReceived(sentAnswers) {
        const serverAnswers = await loadServerAnswers()
        return serverAnswers !== undefined && areAnswersEqual(serverAnswers, sentAnswers)
      },
    },
    async onRejected(rejection) {
      if (openLoginIfRequired(rejection)) return
      if (rejection.code === ALREADY_ANSWERED_CODE) await showServerAnswers()
      else submissionError.value = SUBMISSION_FAILED_MESSAGE
    },
    onSuccess: (sentAnswers) => setAcceptedAnswers(sentAnswers),
  })

  /**
   * Goes on with the answers that the server has kept from the first submission, after it has rejected a second one.
   */
  async function showServerAnswers() {
    let serverAnswers: Answer[] | undefined
    try {
      serverAnswers = await loadServerAnswers()
    } catch (error) {
      const areAnswersUnreadable = error instanceof ZarvicError
      if (!areAnswersUnreadable) {
        submissionError.value = SUBMISSION_FAILED_MESSAGE
        return
      }
    }
    // Unreadable answers appear as empty ones, because the questionnaire still has to be completed. If the server's
    // answers differ from the draft, this also sets `wasSubmittedElsewhere`, and the draft stays on the phone.
    setAcceptedAnswers(serverAnswers ?? createEmptyAnswers(questionnaire.value!.questions))
  }

  async function completeQuestionnaire() {
    submissionError.value = ''
    try {
      const { zarvicContentId, activityId } = scope!
      await updateZarvicContentProgress(zarvicContentId, { activityId, completionStatus: 'COMPLETED' })
    } catch {
      submissionError.value = '答案已保存，学习进度暂未同步，请点击重试。'
      return
    }
    answerState.markCompleted()
    if (wasSubmittedElsewhere.value) {
      // The page stays open, so that the student sees which answers the server has kept.
      toast(ALREADY_SUBMITTED_MESSAGE)
    } else {
      toast('问卷已提交', undefined, 'success')
      runLater(SUCCESS_MESSAGE_MS, leavePage)
    }
  }

  /** Hides the errors that a new answer has solved. Call this when the student has changed the answer to a question. */
  function hideSolvedErrors(questionIndex: number) {
    submissionError.value = ''
    if (missingIndex.value === questionIndex) missingIndex.value = -1
  }

  const submitLabel = computed(() => {
    const isRunning = submit.isLocked.value
    // The questionnaire still has to be marked as completed. After that, the page hides the button.
    if (acceptedAnswers.value) return isRunning ? '正在同步进度' : '重试同步进度'
    return isRunning ? '正在提交' : '提交问卷'
  })
  return { submit, submitLabel, missingIndex, errorMessage, hideSolvedErrors }
}
