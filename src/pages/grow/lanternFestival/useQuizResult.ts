import { MESSAGE_READING_MS } from '@/platform/feedback'
import { ref } from 'vue'
import { getAnswerTicket, saveTopicStatus } from '@/apis/campaigns'
import { isRejection } from '@/apis/http'
import { QUIZ_STATUS } from '@/apis/records/campaigns'
import { usePageTimeout } from '@/composables'
import { requestTicket } from '@/features/campaigns/requestTicket'
import { goBackOrHome } from '@/services/leavePage'

/** Tells the server about the user's answers, and requests the ticket after the last one. */
export function useQuizResult(activityId: string) {
  const runLater = usePageTimeout()
  /** What the server knows about the answers: one of `QUIZ_STATUS`. */
  let savedStatus: number = QUIZ_STATUS.NOT_ANSWERED
  /** The number of the new ticket. Empty until the user has one. */
  const newTicketCode = ref('')

  async function saveStatus(status: number) {
    savedStatus = status
    try {
      await saveTopicStatus({ activityId, status })
    } catch (error) {
      if (isRejection(error)) {
        runLater(MESSAGE_READING_MS, goBackOrHome)
      } else if (status === QUIZ_STATUS.ALL_CORRECT) {
        // The user would lose the right answers by leaving the page, so the page has to warn them again.
        savedStatus = QUIZ_STATUS.NOT_ANSWERED
      }
      throw error
    }
  }

  return {
    newTicketCode,
    hasSaved: (status: number) => savedStatus === status,
    saveWrongAnswer: () => saveStatus(QUIZ_STATUS.WRONG_ANSWER),
    async saveAllCorrect() {
      await saveStatus(QUIZ_STATUS.ALL_CORRECT)
      newTicketCode.value = await requestTicket(getAnswerTicket, activityId)
    },
  }
}
