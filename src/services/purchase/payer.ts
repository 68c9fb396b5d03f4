import { pages, routeText, topPage, type Page } from '@/navigation'
import type { Payment } from './pending'

/** The page that waits for a payment in this run of the app. While it is held it sells nothing. */
interface Payer {
  orderNo: string
  page: Page
  hold(held: boolean): void
}
let payer: Payer | undefined

export const awaitOutcome = (one: Payer) => {
  payer = one
}
export const payerOf = ({ orderNo }: Payment) => (payer?.orderNo === orderNo ? payer : undefined)
export const stopWaiting = (payment: Payment) => {
  if (payerOf(payment)) payer = undefined
}

/** After a restart the page that paid may be there again. */
export function payingPage(payment: Payment): Page | undefined {
  const { page } = payerOf(payment) ?? {}
  if (!page) return pages().find((one) => routeText(one) === payment.page)
  return page.view.gone ? undefined : page
}

export function onNextShow(page: Page, run: () => unknown) {
  const once = () => {
    page.handlers.show.delete(once)
    run()
  }
  page.handlers.show.add(once)
}

/** Leaves the page only while it is on top; one that is covered just then goes when it shows next. */
export function leave(page: Page, after: number, go: () => unknown) {
  const now = () => {
    if (page.view.gone) return
    if (topPage.value === page) go()
    else onNextShow(page, go)
  }
  if (after) setTimeout(now, after)
  else now()
}
