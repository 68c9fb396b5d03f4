import { watch } from 'vue'
import { onReturn, onShow, topPage, usePage } from '@/navigation'
import { takePaidFlag, type PaidFlag } from '@/services/paidFlags'
import { onPaid } from './paymentChanges'
import type { Purchase } from './types'

/**
 * `onReturn` for a page that sells something: `callback` usually reloads the page. When the user returns from paying,
 * the page may be about to close. So `callback` then waits until the purchase is over, and runs only if the page is
 * still on top. It also runs when a payment becomes paid or confirmed.
 */
export function onReturnOrPaid(purchase: Purchase, callback: () => unknown) {
  const page = usePage()
  let isDue = false
  function runIfDue() {
    if (!isDue || purchase.isLocked || topPage.value !== page) return
    isDue = false
    callback()
  }
  function runSoon() {
    isDue = true
    runIfDue()
  }
  onReturn(runSoon)
  onPaid(runSoon)
  watch(() => purchase.isLocked, runIfDue)
}

/**
 * For the page that a purchase names as its `target`. `callback` runs once after the payment, when the page is on top:
 * it shows what was bought, such as a heart or the QR code of a group.
 */
export function onPurchased(flag: Exclude<PaidFlag, 'content'>, callback: () => unknown) {
  const page = usePage()
  function runIfBought() {
    if (topPage.value === page && takePaidFlag(flag, page)) callback()
  }
  onShow(runIfBought)
  onPaid(runIfBought)
}
