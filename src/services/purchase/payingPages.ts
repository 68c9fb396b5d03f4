import { formatRoute, getOpenPages, type Page } from '@/navigation'
import { onSessionEnd } from '@/store/session'
import { getPayments, type Payment } from './payments'
import { wasPaid } from './paymentStates'
import { leavesPageWhenPaid } from './reactions'

/**
 * The page that waits for each payment, by the payment's `createdAt`. When the payment succeeds, this page tells the
 * user and leads them on. So a payment has no entry any more once the user is buying something else.
 */
export const payingPages = new Map<number, Page>()

/** The paying pages of earlier logins. `findPayingPage` needs them if the same user logs back in. */
const formerPayingPages = new Map<number, Page>()
onSessionEnd(() => {
  payingPages.forEach((page, createdAt) => formerPayingPages.set(createdAt, page))
  payingPages.clear()
})

/** Returns the page that waits for the payment, if it is open. */
export function findPayingPage({ createdAt, pageUrl, state, purpose }: Payment): Page | undefined {
  const page = payingPages.get(createdAt)
  if (page) return page.view.isClosed ? undefined : page
  // The user is buying something else, so no page waits for this payment.
  if (state === 'inBackground') return undefined

  // After a restart or a new login the page may be open again.
  const formerPage = formerPayingPages.get(createdAt)
  return getOpenPages().find((openPage) => {
    // All goods are ordered on the same route, so it doesn't identify the page.
    return purpose === 'goods' ? openPage === formerPage : formatRoute(openPage) === pageUrl
  })
}

/**
 * Whether the page can't sell anything now: the user is paying on it, or has paid. In the second case the page is about
 * to close. If the channel had reported a failure first, the page stays open, but must not sell the same product again.
 */
export const isPageBlocked = (page: Page) =>
  getPayments().some((payment) => {
    if (payingPages.get(payment.createdAt) !== page) return false
    const isPaying = payment.state === 'choosingCard' || payment.state === 'paying'
    const isSold = wasPaid(payment) && leavesPageWhenPaid(payment.purpose)
    return isPaying || isSold
  })
