import { ref, watch } from 'vue'
import { getAnswerTicket } from '@/apis/campaigns'
import type { AnswerActivityDetail } from '@/apis/records/campaigns'
import { useAction, type RequestState } from '@/composables'
import { requestTicket } from '@/features/campaigns/requestTicket'
import { isTicketMissing } from './quizStatus'

/**
 * Requests the ticket for users who have answered everything correctly, but have left the quiz before their ticket
 * arrived. They can't answer the quiz again. `newTicketCode` is the number of the ticket while the page shows it.
 */
export function useMissingTicket(activityId: string, campaignRequest: RequestState<AnswerActivityDetail>) {
  const newTicketCode = ref('')
  /** If the campaign is loaded right after the ticket was created, the response may not contain the ticket yet. */
  let hasClaimedTicket = false

  const claimTicket = useAction(async () => {
    newTicketCode.value = await requestTicket(getAnswerTicket, activityId)
    hasClaimedTicket = true
  })
  watch(campaignRequest.data, (campaign) => {
    if (campaign && !hasClaimedTicket && isTicketMissing(campaign)) void claimTicket()
  })

  function closeTicketDialog() {
    newTicketCode.value = ''
    void campaignRequest.reload()
  }

  return { newTicketCode, closeTicketDialog }
}
