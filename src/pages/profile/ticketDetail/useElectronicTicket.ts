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
  const promoteId = Number(query.promoteId) || 0
  setPromoteId(query.promoteId)
  const pushFromPage = usePushFromPage()

  const request = useRequest(async () => {
    const detail = await loadElectronicTicket(id, promoteId)
    const { surplusTime = 0, currentTicket } = detail
    const isOwned = Boolean(currentTicket.receive)
    return {
      ...detail,
      isOwned,
      /** When the user's unpaid order closes. Missing if there is none. */
      expiresAt: surplusTime > 0 ? secondsFromNow(surplusTime) : undefined,
      hasLodging: isOwned && (await loadHasLodging()),
    }
  })

  async function loadHasLodging(): Promise<boolean> {
    const lodging = await getTrainAccMealConfig({ ticketId: id }).catch(() => null)
    return Number(lodging?.ticketId) > 0 && Number(lodging?.accommodationAmount) > 0
  }

  const openLodging = useAction(async () => {
    const { hasAccMealOrder } = await loadTicketStatus(Number(id))
    // The project of all trainings except the AI courses.
    const { lodging, lodgingDetail } = trainingProjects.deveruvo
    await pushFromPage(hasAccMealOrder ? lodgingDetail : lodging, { ticketId: id })
  })

  return {
    id,
    /** The id of the assistant whose link led here, or 0. */
    promoteId,
    request,
    /** The user has paid, and the server hasn't confirmed the payment yet. */
    isConfirming: computed(() => isProductAwaitingConfirmation(createElectronicTicketProduct(id))),
    openLodging,
  }
}
