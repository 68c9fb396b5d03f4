import { ref } from 'vue'
import { getAnswerTicket, reportQuizResult } from '@/apis/campaigns'
import { isRejection } from '@/apis/http'
import { QUIZ_STATUS } from '@/apis/records/campaigns'
import { usePageTimeout } from '@/composables'
import { requestTicket } from '@/features/campaigns/requestTicket'
import { MESSAGE_READING_MS } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'

type QuizStatus = (typeof QUIZ_STATUS)[keyof typeof QUIZ_STATUS]

/** Tells the server how the user has answered. If all answers are right, this also requests the ticket. */
export function useQuizResult(activityId: string) {
  const runLater = usePageTimeout()
  /** The status that the page has sent last. This is set as soon as the request starts. */
  let sentStatus: QuizStatus = QUIZ_STATUS.NOT_ANSWERED
  /** The number of the new ticket. Empty until the user has one. */
  const newTicketCode = ref('')

  async function saveStatus(status: QuizStatus) {
    sentStatus = status
    try {
      await reportQuizResult({ activityId, status })
    } catch (error) {
      // The server accepts no more answers, for example because the quiz has closed.
      if (isRejection(error)) runLater(MESSAGE_READING_MS, goBackOrHome)
      throw error
    }
  }

  function saveWrongAnswer() {
    return saveStatus(QUIZ_STATUS.WRONG_ANSWER)
  }

  async function saveAllCorrectAndRequestTicket() {
    try {
      await saveStatus(QUIZ_STATUS.ALL_CORRECT)
    } catch (error) {
      // After a network error, the page stays open, and the user can submit again. If they leave instead, their answers
      // are lost, so the page has to ask for confirmation as before.
      if (!isRejection(error)) sentStatus = QUIZ_STATUS.NOT_ANSWERED
      throw error
    }
    newTicketCode.value = await requestTicket(getAnswerTicket, activityId)
  }

  return {
    newTicketCode,
    hasSent: (status: QuizStatus) => sentStatus === status,
    saveWrongAnswer,
    saveAllCorrectAndRequestTicket,
  }
}
