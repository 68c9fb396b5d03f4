import { ref, watch } from 'vue'
import type { AnswerActivityDetail } from '@/apis/records/campaigns'
import { getAnswerTicket } from '@/apis/study'
import { requestTicket } from '@/features/campaigns/ticket'
import { useAction, type RequestState } from '@/composables'
import { isTicketMissing } from './status'

/**
 * Requests the ticket for users who have answered everything correctly, but have left the quiz before their ticket arrived.
 * They can't answer the quiz again.
 */
export function useMissingTicket(activityId: string, campaign: RequestState<AnswerActivityDetail>) {
  const newTicketCode = ref('')
  /** A campaign that is loaded right after the ticket may not contain it yet. */
  let hasTicket = false

  const claimTicket = useAction(async () => {
    newTicketCode.value = await requestTicket(getAnswerTicket, activityId)
    hasTicket = true
  })
  watch(campaign.data, (newCampaign) => {
    if (newCampaign && !hasTicket && isTicketMissing(newCampaign)) void claimTicket()
  })

  function closeTicketDialog() {
    newTicketCode.value = ''
    void campaign.reload()
  }

  return { newTicketCode, closeTicketDialog }
}
