import { useAction, useHasUserLeft } from '@/composables'
import { loadElectronicTicket } from '@/features/training/electronic/electronicTickets'
import { usePushFromPage } from '@/features/training/usePushFromPage'
import { showDialog, toast } from '@/platform/feedback'
import { ticketToBuy } from '@/services/handovers/classes'
import { requireLogin, requirePhone } from '@/store/gate'
import { lacksPhoneNumber } from '@/store/session'
import type { ElectronicTicketState } from './useElectronicTicket'
import { useUnpaidOrder } from './useUnpaidOrder'

/** The `userStatus` of a user who has no phone number, according to the server. */
const NO_PHONE = 0

/**
 * The purchase of an electronic ticket. `signUp` opens the form for the ticket holder, which creates the order. If the
 * user doesn't pay there, `unpaidOrder` lets them pay or cancel the order here.
 */
export function useTicketPurchase(electronicTicket: ElectronicTicketState) {
  const { ticketId, promoterId, ticketRequest } = electronicTicket
  const hasUserLeft = useHasUserLeft()
  const pushFromPage = usePushFromPage()
  const unpaidOrder = useUnpaidOrder(electronicTicket, openHolderForm)

  const signUp = useAction(async () => {
    const latest = await ticketRequest.getLatestData()
    if (hasUserLeft()) return
    // The user may have ordered or bought the ticket in the meantime. The page then shows other buttons.
    if (latest.isOwned || latest.hasOpenOrder) return
    if (!requireLogin()) return
    // `userStatus` has just been loaded, so it may be newer than what the app knows about the account.
    if (!requirePhone(lacksPhoneNumber() || latest.userStatus === NO_PHONE)) return

    const hasAssistantLink = promoterId !== 0 && latest.haveProfessor // The server calls assistants professors.
    if (!hasAssistantLink) {
      await showDialog({ title: '提示', text: '报名链接已失效，请联系助教获取最新报名链接', confirmText: '知道了' })
      return
    }
    const ticketsLeft = latest.leftover ?? 0
    if (ticketsLeft <= 0) {
      toast('门票数量不足，无法购买')
      return
    }
    // An unpaid order that isn't open has expired. It has to be canceled before the user can order the ticket again.
    const hasExpiredOrder = Boolean(latest.unpaidOrderInfo)
    if (hasExpiredOrder) await unpaidOrder.buyAgain()
    else await openHolderForm()
  })

  async function openHolderForm() {
    // Loaded again, because this also runs after an order was canceled.
    const ticket = await loadElectronicTicket(ticketId, promoterId)
    ticketToBuy.set(ticket)
    const showTeacher = Boolean(ticket.currentTicket.openAssistant) // The form then lets the user choose an assistant.
    await pushFromPage('pages/profile/signUp/SignUp', { showTeacher, promoteId: promoterId })
  }

  return { signUp, unpaidOrder }
}
