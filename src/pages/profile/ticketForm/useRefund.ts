import { ref } from 'vue'
import { RequestError } from '@/apis/http'
import { REFUND_STATUS } from '@/apis/records/electronicTickets'
import { refundTicket } from '@/apis/training'
import { useDraft, useRequest, useSubmission } from '@/composables'
import { loadElectronicTicket } from '@/features/training/electronic/electronicTickets'
import { onReturn } from '@/navigation'
import { toast } from '@/platform/feedback'
import { removeSpacesAndEmoji } from '@/utils/text'

/**
 * The application for a refund of an electronic ticket. `status` is `editing` until the server has accepted or rejected
 * the application.
 */
export function useRefund(ticketId: string | undefined) {
  const ticketRequest = useRequest(loadOwnedTicket)
  onReturn(ticketRequest.reload)

  async function loadOwnedTicket() {
    const { currentTicket, ticketInfo } = await loadElectronicTicket(ticketId)
    if (!currentTicket.receive || !ticketInfo) throw new RequestError('没有可以申请退票的门票')
    return ticketInfo
  }

  /** Whenever a response leaves open whether the server has the application, this asks for the status of the ticket. */
  async function hasApplied(): Promise<boolean> {
    const { refundStatus } = await loadOwnedTicket()
    return refundStatus === REFUND_STATUS.APPLIED || refundStatus === REFUND_STATUS.REFUNDED
  }

  const { content: reason, clear: clearDraft } = useDraft(
    () => `refund:${ticketId}`,
    () => '',
  )
  const status = ref<'editing' | 'accepted' | 'rejected'>('editing')

  const sendApplication = useSubmission({
    isSafeToResend: true, // The server rejects a second application.
    async send(sentReason: string, signal) {
      // The server wants its own data about the holder again.
      const ownedTicket = ticketRequest.data.value!
      const application = {
        ticketId,
        buyTicketId: ownedTicket.id,
        name: ownedTicket.name ?? '',
        telephone: removeSpacesAndEmoji(ownedTicket.mobile ?? ''),
        certCode: removeSpacesAndEmoji(ownedTicket.certCode ?? ''),
        reason: sentReason,
      }
      const response = await refundTicket(application, { signal })
      // The response may be empty whether or not the server has accepted the application.
      if (!response && !(await hasApplied())) throw new RequestError('还没有提交成功，请再试一次')
    },
    lostResponseCheck: { wasReceived: hasApplied },
    async onRejected() {
      // The server rejects a second application. If it has accepted the first one, the user has succeeded.
      const wasAcceptedBefore = await hasApplied().catch(() => false)
      status.value = wasAcceptedBefore ? 'accepted' : 'rejected'
    },
    onSuccess() {
      clearDraft()
      status.value = 'accepted'
    },
  })

  async function submit() {
    const cleanReason = removeSpacesAndEmoji(reason.value)
    if (!cleanReason) {
      toast('请输入退票原因')
      return
    }
    await sendApplication(cleanReason)
  }

  return { ticketRequest, reason, status, isSubmitting: sendApplication.isLocked, submit }
}
