import { watch } from 'vue'
import { onReturn, onShow, topPage, usePage } from '@/navigation'
import { takePaidFlag } from '@/services/paidFlags'
import { onPaid } from './paymentChanges'
import type { Purchase } from './types'

/**
 * Runs `callback`, which usually reloads the page, when the user returns to the page or a payment succeeds. While the
 * page's own purchase is in progress, `callback` waits, because the page may be about to close. It only runs while the
 * page is on top.
 */
export function onReturnOrPaid(purchase: Purchase, callback: () => unknown) {
  const page = usePage()
  let isDue = false
  function runIfDue() {
    if (!isDue || purchase.isLocked || topPage.value !== page) return
    isDue = false
    callback()
  }
  function requestRun() {
    isDue = true
    runIfDue()
  }
  onReturn(requestRun)
  onPaid(requestRun)
  watch(() => purchase.isLocked, runIfDue)
}

/** Runs `callback` once after each tip that was paid on this page, as soon as the page is on top. */
export function onTipPaid(purpose: 'postTip' | 'lessonTip', callback: () => unknown) {
  const page = usePage()
  function runIfPaid() {
    if (topPage.value === page && takePaidFlag(purpose, page)) callback()
  }
  onShow(runIfPaid)
  onPaid(runIfPaid)
}
