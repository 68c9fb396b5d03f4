import { computed } from 'vue'
import { getTrainAccMealConfig } from '@/apis/training'
import { secondsFromNow, useAction, useRequest } from '@/composables'
import { createElectronicTicketProduct, loadElectronicTicket } from '@/features/training/electronic/electronicTickets'
import { loadTicketStatus } from '@/features/training/ticketStatus'
import { usePushFromPage } from '@/features/training/usePushFromPage'
import { usePage } from '@/navigation'
import { setPromoteId } from '@/services/promotion'
import { isProductAwaitingConfirmation } from '@/services/purchase'
import { trainingProjects } from '@/services/training'

export type ElectronicTicketState = ReturnType<typeof useElectronicTicket>

/** Loads an electronic ticket that the user can buy, or has bought. */
export function useElectronicTicket() {
  const { query } = usePage()
  const { id } = query
  const promoterId = Number(query.promoteId) || 0
  setPromoteId(query.promoteId)
  const pushFromPage = usePushFromPage()

  const request = useRequest(async () => {
    const detail = await loadElectronicTicket(id, promoterId)
    const { surplusTime: secondsToPay = 0, currentTicket, ticketInfo, unpaidOrderInfo } = detail
    const isOwned = Boolean(currentTicket.receive)
    const hasOpenOrder = secondsToPay > 0
    return {
      ...detail,
      isOwned,
      /** The user has ordered the ticket, and still had time to pay when the page loaded. */
      hasOpenOrder,
      orderExpiresAt: hasOpenOrder ? secondsFromNow(secondsToPay) : undefined,
      /** The person who will use the ticket. */
      holder: unpaidOrderInfo ?? ticketInfo ?? {},
      hasLodging: isOwned && (await loadHasLodging()),
    }
  })

  /** Whether users can also book a room and meals for the event. If that can't be loaded, the page works without. */
  async function loadHasLodging(): Promise<boolean> {
    const lodging = await getTrainAccMealConfig({ ticketId: id }).catch(() => null)
    return Number(lodging?.ticketId) > 0 && Number(lodging?.accommodationAmount) > 0
  }

  const openLodging = useAction(async () => {
    const { hasAccMealOrder: hasBookedLodging } = await loadTicketStatus(Number(id))
    // `deveruvo` is the project of all trainings except the AI courses.
    const { lodging: bookingPage, lodgingDetail: bookedLodgingPage } = trainingProjects.deveruvo
    await pushFromPage(hasBookedLodging ? bookedLodgingPage : bookingPage, { ticketId: id })
  })

  return {
    id,
    /** The id of the assistant whose link led here, or 0. */
    promoterId,
    request,
    /** The user has paid, and the server hasn't confirmed the payment yet. */
    isConfirming: computed(() => isProductAwaitingConfirmation(createElectronicTicketProduct(id))),
    openLodging,
  }
}
