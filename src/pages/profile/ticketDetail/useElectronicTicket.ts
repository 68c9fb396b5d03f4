import { computed } from 'vue'
import { getTrainAccMealConfig } from '@/apis/training'
import { secondsFromNow, useAction, useRequest } from '@/composables'
import { createElectronicTicketProduct, loadElectronicTicket } from '@/features/training/electronic/electronicTickets'
import { loadTicketStatus } from '@/features/training/ticketStatus'
import { usePushFromPage } from '@/features/training/usePushFromPage'
import { usePage } from '@/navigation'
import { setPromoter } from '@/services/promotion'
import { isProductAwaitingConfirmation } from '@/services/purchase'
import { trainingProjects } from '@/services/training'

export type ElectronicTicketState = ReturnType<typeof useElectronicTicket>
export type ElectronicTicketData = NonNullable<ElectronicTicketState['ticketRequest']['data']['value']>

/** The `isExpired` of a ticket that is on sale. */
const ON_SALE = 0

/** Loads an electronic ticket that the user can buy, or has bought. */
export function useElectronicTicket() {
  const { id: ticketId, promoteId } = usePage().query
  const promoterId = Number(promoteId) || 0
  setPromoter(promoteId) // The user follows the promoter, whose id is also part of orders on other pages.
  const pushFromPage = usePushFromPage()

  const lodgingRequest = useRequest(loadHasLodging, { immediate: false })
  const ticketRequest = useRequest(async () => {
    const detail = await loadElectronicTicket(ticketId, promoterId)
    const { surplusTime: secondsToPay = 0, currentTicket, ticketInfo, unpaidOrderInfo } = detail
    const isOwned = Boolean(currentTicket.receive) // The server calls an owned ticket received.
    const hasOpenOrder = secondsToPay > 0
    if (isOwned) void lodgingRequest.reload() // Not awaited: the ticket is shown without it.
    return {
      ...detail,
      isOwned,
      isOnSale: currentTicket.isExpired === ON_SALE,
      /** Whether the user has ordered the ticket, and still had time to pay when the page loaded. */
      hasOpenOrder,
      orderExpiresAt: hasOpenOrder ? secondsFromNow(secondsToPay) : undefined,
      /** The person who will use the ticket. If the user has an unpaid order, it is the person named there. */
      holder: unpaidOrderInfo ?? ticketInfo ?? {},
    }
  })

  /** Whether users can also book a room and meals for the event. If that can't be loaded, the page works without. */
  async function loadHasLodging(): Promise<boolean> {
    const lodging = await getTrainAccMealConfig({ ticketId })
    return Number(lodging?.ticketId) > 0 && Number(lodging?.accommodationAmount) > 0
  }

  const openLodging = useAction(async () => {
    const { hasAccMealOrder: hasBookedLodging } = await loadTicketStatus(Number(ticketId))
    const { lodging, lodgingDetail } = trainingProjects.deveruvo // The project of all trainings except the AI courses.
    await pushFromPage(hasBookedLodging ? lodgingDetail : lodging, { ticketId })
  })

  return {
    ticketId,
    /** The id of the assistant whose link led here, or 0. */
    promoterId,
    ticketRequest,
    /** Whether the first request for `hasLodging` is still running. */
    isLodgingUnknown: lodgingRequest.isLoading,
    hasLodging: computed(() => Boolean(ticketRequest.data.value?.isOwned && lodgingRequest.data.value)),
    /** Whether the user has paid, but the server hasn't confirmed the payment yet. */
    isConfirming: computed(() => isProductAwaitingConfirmation(createElectronicTicketProduct(ticketId))),
    openLodging,
  }
}
