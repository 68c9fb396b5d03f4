import { formatRoute, getOpenPages, type Page } from '@/navigation'
import { onLoginEnd } from '@/store/session'
import { getPayments, type Payment } from './payments'
import { wasPaid } from './paymentStates'
import { leavesPageWhenPaid } from './reactions'

/**
 * The page that waits for each payment, by the payment's `createdAt`: the page on which the user has started to pay
 * since the login. `trackPayment` adds it. `paymentResults.ts` removes it when the user buys something else there,
 * because the earlier payment must not close the page then.
 */
export const payingPages = new Map<number, Page>()
/** The paying pages of earlier logins. `findPayingPage` needs them if the same user logs back in. */
const formerPayingPages = new Map<number, Page>()
onLoginEnd(() => {
  payingPages.forEach((page, createdAt) => formerPayingPages.set(createdAt, page))
  payingPages.clear()
})

/** Returns the page that waits for the payment, if it is open. */
export function findPayingPage({ createdAt, pageUrl, state, purpose }: Payment): Page | undefined {
  const page = payingPages.get(createdAt)
  if (page) return page.view.isClosed ? undefined : page
  if (state === 'inBackground') return undefined

  // After a restart or a new login the page may be open again.
  const openPages = getOpenPages()
  // All goods are ordered on the same route, so it doesn't identify the page.
  if (purpose === 'goods') return openPages.find((openPage) => openPage === formerPayingPages.get(createdAt))
  return openPages.find((openPage) => formatRoute(openPage) === pageUrl)
}

/** Whether the page can't sell anything now: the user is paying on it, or has paid and it is about to close. */
export const isPageBlocked = (page: Page) =>
  getPayments().some((payment) => {
    if (payingPages.get(payment.createdAt) !== page) return false
    const isPaying = payment.state === 'choosingCard' || payment.state === 'paying'
    const isClosing = wasPaid(payment) && leavesPageWhenPaid(payment.purpose)
    return isPaying || isClosing
  })
