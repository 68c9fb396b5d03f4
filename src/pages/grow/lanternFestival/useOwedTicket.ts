import { ref, watch } from 'vue'
import type { AnswerActivityDetail } from '@/apis/records/campaigns'
import { getAnswerTicket } from '@/apis/study'
import { claimTicket } from '@/features/campaigns/ticket'
import { useAction, type RecordState } from '@/habits'
import { isTicketOwed } from './status'

/** Whoever answered all right and left the quiz before the ticket came gets it here: the quiz can't be taken again. */
export function useOwedTicket(activityId: string, campaign: RecordState<AnswerActivityDetail>) {
  const code = ref('')
  /** The list may lag behind the ticket. */
  let received = false

  const claim = useAction(async () => {
    code.value = await claimTicket(getAnswerTicket, activityId)
    received = true
  })
  watch(campaign.data, (found) => {
    if (found && !received && isTicketOwed(found)) void claim()
  })

  function accept() {
    code.value = ''
    void campaign.reload()
  }
  return { code, accept }
}
