import { useAction } from '@/composables'
import { loadElectronicTicket } from '@/features/training/electronic/electronicTickets'
import { usePushFromPage } from '@/features/training/usePushFromPage'
import { showDialog, toast } from '@/platform/feedback'
import { ticketToBuy } from '@/services/handovers/classes'
import { requireLogin, requirePhone } from '@/store/gate'
import { lacksPhone } from '@/store/session'
import type { ElectronicTicketState } from './useElectronicTicket'
import { useUnpaidOrder } from './useUnpaidOrder'

/** The `userStatus` of a user who has no phone number, according to the server. */
const NO_PHONE = 0

/**
 * The purchase of an electronic ticket. `signUp` opens the form for the ticket holder, which creates the order. If the
 * user doesn't pay there, `unpaidOrder` lets them pay or cancel the order here.
 */
export function useTicketPurchase(electronicTicket: ElectronicTicketState) {
  const { id, promoterId, request } = electronicTicket
  const pushFromPage = usePushFromPage()
  const unpaidOrder = useUnpaidOrder(electronicTicket, openHolderForm)

  const signUp = useAction(async () => {
    const latestData = await request.getLatestData()
    const { isOwned, hasOpenOrder, userStatus, haveProfessor, leftover: ticketsLeft = 0, unpaidOrderInfo } = latestData
    // The user may have ordered or bought the ticket in the meantime. The page then shows other buttons.
    if (isOwned || hasOpenOrder) return
    if (!requireLogin()) return
    if (!requirePhone(lacksPhone() || userStatus === NO_PHONE)) return

    // The server calls assistants professors.
    const hasAssistantLink = promoterId !== 0 && haveProfessor
    if (!hasAssistantLink) {
      await showDialog({ title: '提示', text: '报名链接已失效，请联系助教获取最新报名链接', confirmText: '知道了' })
      return
    }
    if (ticketsLeft <= 0) {
      toast('门票数量不足，无法购买')
      return
    }
    // The time to pay this order is over. It has to be canceled before the user can order the ticket again.
    if (unpaidOrderInfo) await unpaidOrder.buyAgain()
    else await openHolderForm()
  })

  async function openHolderForm() {
    const ticket = await loadElectronicTicket(id, promoterId)
    ticketToBuy.set(ticket)
    const showTeacher = Boolean(ticket.currentTicket.openAssistant)
    await pushFromPage('pages/profile/signUp/SignUp', { showTeacher, promoteId: promoterId })
  }

  return { signUp, unpaidOrder }
}
