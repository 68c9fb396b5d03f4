import { ref } from 'vue'
import { refundTicket } from '@/apis/growth'
import { RequestError } from '@/apis/http'
import { REFUND_STATUS } from '@/apis/records/training'
import { loadElectronicTicket } from '@/features/training/electronic/electronicTickets'
import { useDraft, useHandIn, useRecord } from '@/habits'
import { onReturn } from '@/navigation'
import { toast } from '@/platform/feedback'
import { formatText } from '@/utils/text'

const UNDER_WAY: unknown[] = [REFUND_STATUS.APPLIED, REFUND_STATUS.REFUNDED]

/** The application to give a held ticket back. */
export function useRefund(ticketId: string | undefined) {
  const about = () => `refund:${ticketId}`

  async function loadHolder() {
    const { currentTicket, ticketInfo } = await loadElectronicTicket(ticketId)
    if (!currentTicket.receive || !ticketInfo) throw new RequestError('没有可以申请退票的门票')
    return ticketInfo
  }
  const record = useRecord(loadHolder)
  onReturn(record.reload)
  const isUnderWay = async () => UNDER_WAY.includes((await loadHolder()).refundStatus)

  const { value: reason, taken } = useDraft(about, () => '')
  /** Unknown until the server has answered the application. */
  const accepted = ref<boolean>()

  const apply = useHandIn({
    single: true,
    async send(words: string, signal) {
      const { id: buyTicketId, name = '', mobile = '', certCode = '' } = record.data.value!
      const holder = { name, telephone: formatText(mobile), certCode: formatText(certCode) }
      const answer = await refundTicket({ ticketId, buyTicketId, ...holder, reason: words }, { signal })
      // An empty answer says nothing; the ticket itself does.
      if (!answer && !(await isUnderWay())) throw new RequestError('还没有提交成功，请再试一次')
    },
    arrived: isUnderWay,
    async refused() {
      accepted.value = await isUnderWay().catch(() => false) // by an earlier application
    },
    done() {
      taken('done', reason.value)
      accepted.value = true
    },
  })

  async function submit() {
    const words = formatText(reason.value)
    if (words) await apply(words)
    else toast('请输入退票原因')
  }

  return { record, reason, accepted, applying: apply.running, submit }
}
