import { reactive } from 'vue'
import { getUnshownMessage } from '@/apis/http'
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
/** After the last question, the page jumps to its top about as late as after the others. */
const JUMP_DELAY_MS = 700

/**
 * The lantern quiz. The app itself checks each answer, and tells the server the result. After a wrong answer, the user
 * has to share the quiz for another attempt. After the last right answer, they get a ticket for the draw.
 */
export function useQuiz(activityId: string) {
  const runLater = usePageTimeout()
  /** The user has already answered everything correctly. Then the page only shows the right answers. */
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
    // No next question follows that would make the page jump to its top.
    if (questions.isLastQuestion.value) runLater(JUMP_DELAY_MS, questions.jumpToPageTop)
    const option = questions.selectedOption.value
    if (option === undefined) return
    if (!questions.isRightOption(option)) {
      handleWrongAnswer(option)
    } else if (questions.isLastQuestion.value) {
      await result.saveAllCorrectAndRequestTicket()
    } else {
      toast('恭喜你，本题作答正确！')
      await wait(TOAST_MS)
      showNextQuestion()
    }
  })

  const showNextQuestion = () => questions.changeQuestion(1)

  function handleWrongAnswer(option: number) {
    questions.markWrong(option)
    openDialog('wrongAnswer')
    questions.jumpToPageTop()
    // The user doesn't have to wait for the response before the next attempt.
    result.saveWrongAnswer().catch((error) => toast(getUnshownMessage(error)))
  }

  function selectOption(option: number) {
    const canSelect = !isReview && !questions.isKnownWrong(option) && !submitAnswer.isRunning.value
    if (canSelect) questions.selectOption(option)
  }

  // The user may return from sharing the quiz, which gives them another attempt.
  onShow(() => {
    const hasNewAttempt = consumeQuizShare()
    if (!hasNewAttempt) return
    closeDialog()
    questions.selectOption(undefined)
  })

  /** Asks for confirmation if the user would lose answers by leaving. Returns true if the page has to stay open. */
  function interceptLeaving(): boolean {
    const hasNothingToLose = isReview || result.hasSent(QUIZ_STATUS.ALL_CORRECT) || !questions.question.value
    // After a wrong answer, the open dialog asks the user to share the quiz. The dialog `leavePage` must not replace it,
    // because its button "继续作答" would let the user answer again without sharing.
    const isDialogOpenAfterWrongAnswer = dialog.isOpen && result.hasSent(QUIZ_STATUS.WRONG_ANSWER)
    if (hasNothingToLose || isDialogOpenAfterWrongAnswer) return false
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
    selectOption,
    submitAnswer,
    interceptLeaving,
  }
}
