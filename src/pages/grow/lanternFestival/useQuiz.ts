import { reactive, ref } from 'vue'
import { getUnshownMessage, isRejection } from '@/apis/http'
import { QUIZ_STATUS } from '@/apis/records/campaigns'
import { getAnswerTicket, saveTopicStatus } from '@/apis/study'
import { useAction, usePageTimeout } from '@/composables'
import { takeQuizShare } from '@/features/campaigns/lanternQuiz'
import { requestTicket } from '@/features/campaigns/requestTicket'
import { onShow, scrollPageTo, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import { wait } from '@/utils/wait'
import type { DialogName } from './dialogs'
import { useQuizQuestions } from './useQuizQuestions'

/** How long the user reads that an answer was right, before the next question appears. */
const TOAST_MS = 600

/**
 * The lantern quiz. The app itself checks each answer, and tells the server the result. After a wrong answer, the user
 * has to share the quiz for another attempt. After the last right answer, they get a ticket for the draw.
 */
export function useQuiz(activityId: string) {
  const page = usePage()
  const runLater = usePageTimeout()
  /** The user has already answered everything correctly. Then the page only shows the right answers. */
  const isReview = Number(page.query.topicStatus) === QUIZ_STATUS.ALL_CORRECT
  const questions = useQuizQuestions(activityId, isReview)

  /** `name` stays after the dialog was closed, because the dialog is still visible while it fades out. */
  const dialog = reactive({ name: 'rules' as DialogName, isOpen: !isReview })
  function openDialog(name: DialogName) {
    dialog.name = name
    dialog.isOpen = true
  }

  const newTicketCode = ref('')
  /** What the server knows about this user's answers: one of `QUIZ_STATUS`. */
  let savedStatus: number = QUIZ_STATUS.NOT_ANSWERED

  async function saveStatus(status: number) {
    savedStatus = status
    try {
      await saveTopicStatus({ activityId, status })
    } catch (error) {
      if (isRejection(error)) {
        runLater(1500, goBackOrHome)
      } else if (status === QUIZ_STATUS.ALL_CORRECT) {
        // The right answers would be lost, so `interceptLeaving` has to warn the user again.
        savedStatus = QUIZ_STATUS.NOT_ANSWERED
      }
      throw error
    }
  }

  const checkAnswer = useAction(async () => {
    const option = questions.selectedOption.value
    if (option === undefined) return
    if (!questions.isRightOption(option)) {
      handleWrongAnswer(option)
    } else if (questions.isLastQuestion.value) {
      await saveStatus(QUIZ_STATUS.ALL_CORRECT)
      newTicketCode.value = await requestTicket(getAnswerTicket, activityId)
    } else {
      toast('恭喜你，本题作答正确！')
      await wait(TOAST_MS)
      questions.changeQuestion(1)
    }
  })

  function handleWrongAnswer(option: number) {
    questions.markWrong(option)
    openDialog('wrongAnswer')
    scrollPageTo(page, 0, false)
    // The user doesn't have to wait for the response before the next attempt.
    saveStatus(QUIZ_STATUS.WRONG_ANSWER).catch((error) => toast(getUnshownMessage(error)))
  }

  function submitLastAnswer() {
    runLater(700, () => scrollPageTo(page, 0, false))
    return checkAnswer()
  }

  function selectOption(option: number) {
    const canSelect = !isReview && !questions.isKnownWrong(option) && !checkAnswer.isRunning.value
    if (canSelect) questions.selectOption(option)
  }

  onShow(() => {
    const hasNewAttempt = takeQuizShare()
    if (!hasNewAttempt) return
    dialog.isOpen = false
    questions.selectOption(undefined)
  })

  /**
   * Asks whether the user wants to lose the answers that they have given so far. Returns false if the page can simply
   * close.
   */
  function interceptLeaving(): boolean {
    const hasNothingToLose = isReview || savedStatus === QUIZ_STATUS.ALL_CORRECT || !questions.question.value
    // The question would replace the dialog about the wrong answer. So the user could go on without sharing the quiz.
    const isWrongAnswerDialogOpen = dialog.isOpen && savedStatus === QUIZ_STATUS.WRONG_ANSWER
    if (hasNothingToLose || isWrongAnswerDialogOpen) return false
    openDialog('leavePage')
    return true
  }

  return {
    isReview,
    questions,
    dialog,
    openDialog,
    newTicketCode,
    selectOption,
    checkAnswer,
    submitLastAnswer,
    interceptLeaving,
  }
}
