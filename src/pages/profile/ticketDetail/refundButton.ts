import { REFUND_STATUS } from '@/apis/records/electronicTickets'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import type { ElectronicTicketData } from './useElectronicTicket'

interface RefundButton {
  text: string
  cssClass?: 'grey' | 'refused'
  /** Missing if the button only shows the status. */
  onTap?(): unknown
}

const openRefundForm = (id: string | undefined) => push('pages/profile/ticketForm/TicketForm', { id })

/** Returns the button with which the owner of a ticket applies for a refund, or which shows its status afterwards. */
export function getRefundButton(
  ticketId: string | undefined,
  { isOwned, ticketInfo, isRefund: canApplyForRefund }: ElectronicTicketData,
): RefundButton | undefined {
  if (!isOwned) return undefined
  switch (ticketInfo?.refundStatus ?? REFUND_STATUS.NONE) {
    case REFUND_STATUS.NONE:
      return canApplyForRefund ? { text: '申请退票', onTap: () => openRefundForm(ticketId) } : undefined
    case REFUND_STATUS.APPLIED:
      return { text: '退票中', cssClass: 'grey', onTap: () => toast('退票处理中') }
    case REFUND_STATUS.REFUNDED:
      return { text: '已退款', cssClass: 'grey' }
    case REFUND_STATUS.REFUSED:
      return { text: '退票失败', cssClass: 'refused', onTap: () => toast('拒绝退费，请联系助教老师') }
    case REFUND_STATUS.SIGNED_IN: // Users who have signed in at the venue can't get a refund.
      return { text: '已签到', cssClass: 'grey' }
    default:
      return undefined
  }
}
