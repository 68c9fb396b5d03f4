import { watch } from 'vue'
import { requireData } from '@/apis/http'
import { INTRO_STATUS } from '@/apis/records/classSignUp'
import { TICKET_ERROR } from '@/apis/records/tickets'
import { loadActivityForm, loadPresaleForm } from '@/apis/tickets'
import { usePageTimeout, useRequest } from '@/composables'
import { fetchIsSignedUp, useOwnTicketsRedirect } from '@/features/tickets/ownTicket'
import { switchTab } from '@/navigation'
import { MESSAGE_READING_MS } from '@/platform/feedback'
import type { SignUpQuery } from './signUpQuery'

/**
 * Loads the price of the class, and what the server knows about the user. Users who can't sign up are led to another
 * page.
 */
export function useClassRequest(signUpQuery: SignUpQuery) {
  const { isPresale, strategyId, invitationType, activityId, activityType, introStatus } = signUpQuery
  const runLater = usePageTimeout()
  const redirectToOwnTickets = useOwnTicketsRedirect(signUpQuery)

  const classRequest = useRequest(async () => {
    const response = isPresale
      ? await loadPresaleForm({ strategyId, presellType: invitationType })
      : await loadActivityForm({ strategyId, activityId, activityType, payType: introStatus })
    const classInfo = requireData(response)
    // The server may have given the user a voucher after they opened the introduction, which has passed `introStatus`.
    const usesVoucher =
      introStatus === INTRO_STATUS.EXCHANGE_VOUCHER || classInfo.payType === INTRO_STATUS.EXCHANGE_VOUCHER
    return {
      ...classInfo,
      /** Whether the user exchanges a voucher for the ticket, and pays nothing. */
      usesVoucher,
      title: isPresale ? classInfo.presellTitle : classInfo.activityTitle,
      price: usesVoucher ? 0 : requireData(classInfo.price),
    }
  })

  watch(classRequest.error, async (error) => {
    if (error?.code !== TICKET_ERROR.SIGN_UP_CLOSED) return
    // The server also sends this code to users who already have a ticket. They may not know that they have one, because
    // the response to the exchange of their voucher may have been lost.
    const hasTicket = !isPresale && (await fetchIsSignedUp(signUpQuery).catch(() => false))
    if (hasTicket) void redirectToOwnTickets()
    else runLater(MESSAGE_READING_MS, () => switchTab('pages/index/Index'))
  })
  return classRequest
}
