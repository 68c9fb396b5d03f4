import { reactive } from 'vue'
import { getMessageToShow } from '@/apis/http'
import { QUIZ_STATUS } from '@/apis/records/campaigns'
import { useAction, usePageTimeout } from '@/composables'
import { consumeQuizShare } from '@/features/campaigns/lanternQuiz'
import { onShow, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { wait } from '@/utils/wait'
import type { DialogName } from './dialogs'
import { useQuizQuestions } from './useQuizQuestions'
import { useQuizResult } from './useQuizResult'

/** How long the user reads that an answer was right, before the next question appears. */
const TOAST_MS = 600

/** How long after a tap on "提交" the page jumps to its top. */
const JUMP_DELAY_MS = 700

/**
 * The lantern quiz. The app itself checks each answer, and tells the server the result. After a wrong answer, the user
 * has to share the quiz for another attempt. After the last right answer, they get a ticket for the draw.
 */
export function useQuiz(activityId: string) {
  const runLater = usePageTimeout()
  /** Whether the user has already answered everything correctly. If so, the page only shows the right answers. */
  const isReview = Number(usePage().query.topicStatus) === QUIZ_STATUS.ALL_CORRECT
  const questions = useQuizQuestions(activityId, isReview)
  const result = useQuizResult(activityId)

  /** `name` stays after the dialog was closed, because the dialog is still visible while it fades out. */
  const dialog = reactive({ name: 'rules' as DialogName, isOpen: !isReview })
  function openDialog(name: DialogName) {
    dialog.name = name
    dialog.isOpen = true
  }

  function closeDialog() {
    dialog.isOpen = false
  }

  const submitAnswer = useAction(async () => {
    const isLastQuestion = questions.isLastQuestion.value
    // Each submission leads to the top of the page, even if the user has selected nothing. Before the last question,
    // the page gets there by showing the next question.
    if (isLastQuestion) runLater(JUMP_DELAY_MS, questions.jumpToPageTop)

    const option = questions.selectedOption.value
    if (option === undefined) return
    if (!questions.isRightOption(option)) {
      handleWrongAnswer(option)
    } else if (isLastQuestion) {
      await result.saveAllCorrectAndRequestTicket()
    } else {
      toast('恭喜你，本题作答正确！')
      await wait(TOAST_MS)
      questions.showNextQuestion()
    }
  })

  function handleWrongAnswer(option: number) {
    questions.markWrong(option)
    openDialog('wrongAnswer')
    questions.jumpToPageTop()
    // The user doesn't have to wait for the response before the next attempt.
    result.saveWrongAnswer().catch((error) => {
      toast(getMessageToShow(error)) // Shows nothing if the user has already seen the message.
    })
  }

  /** Runs when the user taps an option. */
  function tapOption(option: number) {
    const canSelect = !isReview && !questions.wasTriedAndWrong(option) && !submitAnswer.isLocked.value
    if (canSelect) questions.selectOption(option)
  }

  // The user may return from sharing the quiz, which gives them another attempt.
  onShow(() => {
    const hasNewAttempt = consumeQuizShare()
    if (!hasNewAttempt) return
    closeDialog()
    questions.selectOption(undefined)
  })

  /**
   * Asks for confirmation if the user would lose answers by leaving. Returns true if it has asked: then the page has to
   * stay open.
   */
  function confirmLeaving(): boolean {
    const hasNothingToLose = isReview || result.hasSent(QUIZ_STATUS.ALL_CORRECT) || !questions.question.value
    // After a wrong answer, a dialog already asks the user to share the quiz or to give up, so a back press closes the
    // page. The dialog `leavePage` would let the user answer again without sharing, by its button "继续作答".
    const hasToShareFirst = dialog.isOpen && result.hasSent(QUIZ_STATUS.WRONG_ANSWER)
    if (hasNothingToLose || hasToShareFirst) return false
    openDialog('leavePage')
    return true
  }

  return {
    isReview,
    questions,
    newTicketCode: result.newTicketCode,
    dialog,
    openDialog,
    closeDialog,
    tapOption,
    submitAnswer,
    confirmLeaving,
  }
}
