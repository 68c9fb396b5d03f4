import { MESSAGE_READING_MS } from '@/platform/feedback'
import { ref } from 'vue'
import { getAnswerTicket, saveTopicStatus } from '@/apis/campaigns'
import { isRejection } from '@/apis/http'
import { QUIZ_STATUS } from '@/apis/records/campaigns'
import { usePageTimeout } from '@/composables'
import { requestTicket } from '@/features/campaigns/requestTicket'
import { goBackOrHome } from '@/services/leavePage'

/** Tells the server how the user has answered. If all answers are right, this also requests the ticket. */
export function useQuizResult(activityId: string) {
  const runLater = usePageTimeout()
  /** The last status that the page has sent: one of `QUIZ_STATUS`. */
  let sentStatus: number = QUIZ_STATUS.NOT_ANSWERED
  /** The number of the new ticket. Empty until the user has one. */
  const newTicketCode = ref('')

  async function saveStatus(status: number) {
    sentStatus = status
    try {
      await saveTopicStatus({ activityId, status })
    } catch (error) {
      if (isRejection(error)) {
        runLater(MESSAGE_READING_MS, goBackOrHome)
      } else if (status === QUIZ_STATUS.ALL_CORRECT) {
        // The server doesn't know the right answers yet, so the page has to warn users again before they leave it.
        sentStatus = QUIZ_STATUS.NOT_ANSWERED
      }
      throw error
    }
  }

  return {
    newTicketCode,
    hasSent: (status: number) => sentStatus === status,
    saveWrongAnswer: () => saveStatus(QUIZ_STATUS.WRONG_ANSWER),
    async saveAllCorrectAndRequestTicket() {
      await saveStatus(QUIZ_STATUS.ALL_CORRECT)
      newTicketCode.value = await requestTicket(getAnswerTicket, activityId)
    },
  }
}
