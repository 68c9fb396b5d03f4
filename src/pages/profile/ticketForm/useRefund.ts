import { ref } from 'vue'
import { RequestError } from '@/apis/http'
import { REFUND_STATUS } from '@/apis/records/electronicTickets'
import { refundTicket } from '@/apis/training'
import { useDraft, useRequest, useSubmission } from '@/composables'
import { loadElectronicTicket } from '@/features/training/electronic/electronicTickets'
import { onReturn } from '@/navigation'
import { toast } from '@/platform/feedback'
import { formatText } from '@/utils/text'

/** The application to refund an electronic ticket. `status` is `editing` until the server has answered the application. */
export function useRefund(ticketId: string | undefined) {
  const request = useRequest(loadHolder)
  onReturn(request.reload)

  async function loadHolder() {
    const { currentTicket, ticketInfo } = await loadElectronicTicket(ticketId)
    if (!currentTicket.receive || !ticketInfo) throw new RequestError('没有可以申请退票的门票')
    return ticketInfo
  }

  async function hasApplied(): Promise<boolean> {
    const { refundStatus } = await loadHolder()
    return refundStatus === REFUND_STATUS.APPLIED || refundStatus === REFUND_STATUS.REFUNDED
  }

  const { content: reason, removeSent } = useDraft(
    () => `refund:${ticketId}`,
    () => '',
  )
  const status = ref<'editing' | 'accepted' | 'rejected'>('editing')

  const sendApplication = useSubmission({
    isIdempotent: true,
    async send(sentReason: string, signal) {
      const { id: buyTicketId, name = '', mobile = '', certCode = '' } = request.data.value!
      const holder = { name, telephone: formatText(mobile), certCode: formatText(certCode) }
      const response = await refundTicket({ ticketId, buyTicketId, ...holder, reason: sentReason }, { signal })
      // An empty response doesn't tell whether the server has accepted the application.
      if (!response && !(await hasApplied())) throw new RequestError('还没有提交成功，请再试一次')
    },
    lostResponseCheck: { wasReceived: hasApplied },
    async onRejected() {
      // The server also rejects a second application, although the first one was accepted.
      const wasAcceptedBefore = await hasApplied().catch(() => false)
      status.value = wasAcceptedBefore ? 'accepted' : 'rejected'
    },
    onSuccess() {
      removeSent(reason.value)
      status.value = 'accepted'
    },
  })

  async function submit() {
    const cleanReason = formatText(reason.value)
    if (cleanReason) await sendApplication(cleanReason)
    else toast('请输入退票原因')
  }

  return { request, reason, status, isSubmitting: sendApplication.isRunning, submit }
}
