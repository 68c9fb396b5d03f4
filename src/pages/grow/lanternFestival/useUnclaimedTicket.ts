import { ref, watch } from 'vue'
import { getAnswerTicket } from '@/apis/campaigns'
import type { Quiz } from '@/apis/records/campaigns'
import { useAction, type RequestState } from '@/composables'
import { requestTicket } from '@/features/campaigns/requestTicket'
import { hasUnclaimedTicket } from './quizStatus'

/**
 * Requests the ticket for users who have answered everything correctly, but have left the quiz before their ticket
 * arrived. They can't answer the quiz again. `newTicketCode` is the number of the ticket while the page shows it.
 */
export function useUnclaimedTicket(activityId: string, campaignRequest: RequestState<Quiz>) {
  const newTicketCode = ref('')
  /**
   * Whether the server has issued the ticket. Prevents a second request if the campaign is loaded before it lists the
   * ticket.
   */
  let hasClaimedTicket = false

  const claimTicket = useAction(async () => {
    newTicketCode.value = await requestTicket(getAnswerTicket, activityId)
    hasClaimedTicket = true
  })
  watch(campaignRequest.data, (campaign) => {
    if (campaign && !hasClaimedTicket && hasUnclaimedTicket(campaign)) void claimTicket()
  })

  function closeTicketDialog() {
    newTicketCode.value = ''
    void campaignRequest.reload()
  }

  return { newTicketCode, closeTicketDialog }
}
