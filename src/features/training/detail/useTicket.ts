import { computed, watch } from 'vue'
import { requireData } from '@/apis/http'
import { BUY_MESSAGE } from '@/apis/records/training'
import { getTrainingTicketDetail, getTrainingTicketUserStatus } from '@/apis/training'
import { secondsFromNow, useCountdown, useRequest } from '@/composables'
import { onShow, setTitle, usePage } from '@/navigation'
import { setPromoteId } from '@/services/promotion'
import { CONFIRMING_RESULT, DO_NOT_PAY_AGAIN, markPaymentConfirmed, onPaid } from '@/services/purchase'
import { captureTrainingEntryScene } from '@/services/trainingEntry'
import { assertLoggedIn } from '@/store/gate'
import { createTicketProduct, isTicketAwaitingConfirmation } from '../products'
import type { Project } from '../useProject'
import { getBuyButton, getSaleStart, isBought, type BuyButton } from './buyButton'
import { countTicketsLeft, getPageTitle } from './ticketFacts'

export type TicketState = ReturnType<typeof useTicket>

/** Loads the ticket of a training, and what the user has bought of it, whenever the page is shown. */
export function useTicket(project: Project) {
  const page = usePage()
  const { query } = page
  /** The id of the user whose link led here. */
  const promoteId = Number(query.promoteId) || 0
  captureTrainingEntryScene(query.entryScene)
  const skipBinding = true // Orders name the promoter, but the user doesn't follow them.
  setPromoteId(query.promoteId, skipBinding)

  async function loadTicket() {
    assertLoggedIn()
    project.assertTicketId()
    const trainingTicketId = project.ticketId
    const [status, ticket] = await Promise.all([
      getTrainingTicketUserStatus({ trainingTicketId }).then(requireData),
      getTrainingTicketDetail({ trainingTicketId, recommendId: promoteId }).then(requireData),
    ])
    project.redirectIfOtherProject(ticket.trainType)
    if (isBought(status)) markPaymentConfirmed(createTicketProduct(trainingTicketId, { isForCompanion: false }))
    return {
      ticket,
      status,
      ticketsLeft: countTicketsLeft(ticket),
      saleStartsAt: getSaleStart(ticket, status),
      /** When the user's unpaid order closes. Without such an order, this is the time of loading. */
      orderExpiresAt: secondsFromNow(status.surplusTime ?? 0),
    }
  }
  const request = useRequest(loadTicket, { immediate: false })
  onShow(request.reload)
  onPaid(request.reload)

  watch(request.data, (data) => {
    const title = data && getPageTitle(data.ticket)
    if (title) setTitle(title, page)
  })

  /** To be called when the server has rejected a purchase because the ticket, or the chosen price option, is sold out. */
  function markSoldOut(optionId?: number) {
    if (optionId) {
      // The other options may still be available.
      void request.reload()
      return
    }
    const data = request.data.value!
    request.data.value = { ...data, ticketsLeft: 0, status: { ...data.status, buyMessage: BUY_MESSAGE.SOLD_OUT } }
  }

  const { secondsLeft: secondsToSale } = useCountdown(() => request.data.value?.saleStartsAt, request.reload)
  const button = computed((): BuyButton => {
    const buyButton = getBuyButton(request.data.value?.status ?? {}, secondsToSale.value)
    const isConfirming = buyButton.action && isTicketAwaitingConfirmation(project.ticketId)
    return isConfirming ? { text: CONFIRMING_RESULT, note: DO_NOT_PAY_AGAIN, isDisabled: true } : buyButton
  })
  return { request, promoteId, button, markSoldOut }
}
