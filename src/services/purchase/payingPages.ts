import { formatRoute, getOpenPages, type Page } from '@/navigation'
import { onLoginEnd } from '@/store/session'
import { getPayments, type Payment } from './payments'
import { wasPaid } from './paymentStates'
import { leavesPageWhenPaid } from './reactions'

/** Which open page waits for which payment. */

/**
 * The pages on which the user has started to pay since the login, by the `createdAt` of their payment.
 * `trackPayment` adds a page. It is removed when the user buys something else there, because the
 * earlier payment must not close it then.
 */
export const payingPages = new Map<number, Page>()
/** The paying pages of earlier logins. They are needed again if the same user logs back in. */
const formerPayingPages = new Map<number, Page>()
onLoginEnd(() => {
  payingPages.forEach((page, createdAt) => formerPayingPages.set(createdAt, page))
  payingPages.clear()
})

/** The page that waits for the payment, if it is open. */
export function findPayingPage({ createdAt, pageUrl, state, purpose }: Payment): Page | undefined {
  const page = payingPages.get(createdAt)
  if (page) return page.view.isClosed ? undefined : page
  if (state === 'inBackground') return undefined
  // After a restart or a new login the page may be open again.
  return getOpenPages().find((candidate) => {
    // The page that orders goods has the same route for all of them, so the route doesn't identify the page.
    if (purpose === 'goods') return candidate === formerPayingPages.get(createdAt)
    return formatRoute(candidate) === pageUrl
  })
}

/** Whether the page can't sell anything now: the user is paying on it, or has paid and it is about to close. */
export const isPageBlocked = (page: Page) =>
  getPayments().some((payment) => {
    if (payingPages.get(payment.createdAt) !== page) return false
    const isPaying = payment.state === 'choosingCard' || payment.state === 'paying'
    const isClosing = wasPaid(payment) && leavesPageWhenPaid(payment.purpose)
    return isPaying || isClosing
  })
