import { computed, watch } from 'vue'
import { requireData } from '@/apis/http'
import { BUY_MESSAGE } from '@/apis/records/training'
import { getTrainingTicketDetail, getTrainingTicketUserStatus } from '@/apis/training'
import { secondsFromNow, useCountdown, useRequest } from '@/composables'
import { onShow, setTitle, usePage } from '@/navigation'
import { setPromoter } from '@/services/promotion'
import { CONFIRMING_RESULT, DO_NOT_PAY_AGAIN, markPaymentConfirmed, onPaid } from '@/services/purchase'
import { storeEntryScene } from '@/services/trainingEntry'
import { requireLoginOrThrow } from '@/store/gate'
import { createTicketProduct, isTicketAwaitingConfirmation } from '../products'
import { hasTicket } from '../ticketStatus'
import type { Project } from '../useProject'
import { getBuyButton, getCountdownEnd, type BuyButton } from './buyButton'
import { countTicketsLeft, getPageTitle } from './ticketFacts'

export type TicketState = ReturnType<typeof useTicket>

/**
 * The data of a ticket's page: the ticket, what the user has already bought, and the buy button. It is loaded whenever
 * the page is shown.
 */
export function useTicket(project: Project) {
  const page = usePage()
  const { query } = page
  storeEntryScene(query.entryScene) // Orders say from which part of the app the user came.
  /** The user whose link led here, or 0. */
  const promoterId = Number(query.promoteId) || 0
  const skipsFollowing = true // The user's orders name the promoter, but the user doesn't become their follower.
  setPromoter(query.promoteId, skipsFollowing)

  async function loadTicket() {
    requireLoginOrThrow()
    project.assertTicketId()
    const { ticketId } = project
    const [status, ticket] = await Promise.all([
      getTrainingTicketUserStatus({ trainingTicketId: ticketId }).then(requireData),
      getTrainingTicketDetail({ trainingTicketId: ticketId, recommendId: promoterId }).then(requireData),
    ])
    project.redirectIfOtherProject(ticket.trainType) // Throws if it redirects.
    // If the user has the ticket, the server has confirmed the payment for it. The status says nothing about payments
    // for upgrades, exams and companions. `services/purchase` asks the server for these.
    if (hasTicket(status)) markPaymentConfirmed(createTicketProduct(ticketId, { isForCompanion: false }))
    return {
      ticket,
      status,
      ticketsLeft: countTicketsLeft(ticket),
      /** When the countdown on the buy button ends. */
      countdownEndsAt: getCountdownEnd(ticket, status),
      /** When the user's unpaid order expires. Undefined if there is none. */
      orderExpiresAt: status.surplusTime ? secondsFromNow(status.surplusTime) : undefined,
    }
  }
  const request = useRequest(loadTicket, { immediate: false })
  onShow(request.reload)
  onPaid(request.reload)

  watch(request.data, (data) => {
    const title = data && getPageTitle(data.ticket)
    if (title) setTitle(title, page)
  })

  /**
   * Call this when the server has rejected a purchase because the ticket, or the chosen price option, is sold out. If
   * it was an option, others may still be available.
   */
  function handleSoldOut(optionId?: number) {
    if (optionId) void request.reload()
    else showSoldOut()
  }

  function showSoldOut() {
    const data = request.data.value!
    request.data.value = { ...data, ticketsLeft: 0, status: { ...data.status, buyMessage: BUY_MESSAGE.SOLD_OUT } }
  }

  const { secondsLeft: secondsToSale } = useCountdown(() => request.data.value?.countdownEndsAt, request.reload)
  const button = computed((): BuyButton => {
    const buyButton = getBuyButton(request.data.value?.status ?? {}, secondsToSale.value)
    const canBuy = buyButton.action !== undefined
    // Until the server has confirmed the user's payment, it would sell the same ticket again.
    const isConfirming = canBuy && isTicketAwaitingConfirmation(project.ticketId)
    return isConfirming ? { text: CONFIRMING_RESULT, note: DO_NOT_PAY_AGAIN, isDisabled: true } : buyButton
  })
  return { request, promoterId, button, handleSoldOut }
}
