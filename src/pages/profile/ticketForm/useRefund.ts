import { ref } from 'vue'
import { refundTicket } from '@/apis/growth'
import { isRefusal, RequestError } from '@/apis/http'
import { REFUND_STATUS } from '@/apis/records/training'
import { loadElectronicTicket } from '@/features/training/electronic/electronicTickets'
import { useAction, useRecord } from '@/habits'
import { onReturn } from '@/navigation'
import { toast } from '@/platform/feedback'
import { formatText } from '@/utils/text'

const UNDER_WAY: unknown[] = [REFUND_STATUS.APPLIED, REFUND_STATUS.REFUNDED]

/** The application to give a held ticket back. */
export function useRefund(ticketId: string | undefined) {
  async function loadHolder() {
    const { currentTicket, ticketInfo } = await loadElectronicTicket(ticketId)
    if (!currentTicket.receive || !ticketInfo) throw new RequestError('没有可以申请退票的门票')
    return ticketInfo
  }
  const record = useRecord(loadHolder)
  onReturn(record.reload)

  const reason = ref('')
  /** Unknown until the server has answered the application. */
  const accepted = ref<boolean>()

  const isUnderWay = async () => UNDER_WAY.includes((await loadHolder()).refundStatus)
  let sent = false

  async function apply(words: string): Promise<boolean> {
    // The one before may have arrived, and a second would be refused.
    if (sent && (await isUnderWay())) return true
    sent = true
    const { id: buyTicketId, name = '', mobile = '', certCode = '' } = record.data.value!
    const holder = { name: formatText(name), telephone: formatText(mobile), certCode: formatText(certCode) }
    try {
      if (await refundTicket({ ticketId, buyTicketId, ...holder, reason: words })) return true
    } catch (error) {
      if (isRefusal(error)) return false
      throw error
    }
    // An empty answer says nothing; the ticket itself does.
    return isUnderWay()
  }

  const submit = useAction(async () => {
    const words = formatText(reason.value)
    if (words) accepted.value = await apply(words)
    else toast('请输入退票原因')
  })

  return { record, reason, accepted, submit }
}
