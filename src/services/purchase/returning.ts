import { watch } from 'vue'
import { onReturn, topPage, usePage } from '@/navigation'
import { onPaid } from './marks'
import type { Purchase } from './types'

/**
 * `onReturn` for a page that sells. Coming back from a cash desk is a return too, but there the payment's ending
 * decides where the page goes: it loads again only if it is still there afterwards, and once the server knows of the money.
 */
export function onReturnUnlessPaying(purchase: Purchase, run: () => unknown) {
  const page = usePage()
  let due = false
  function runIfDue() {
    if (!due || purchase.locked || topPage.value !== page) return
    due = false
    run()
  }
  const runSoon = () => {
    due = true
    runIfDue()
  }
  onReturn(runSoon)
  onPaid(runSoon)
  watch(() => purchase.locked, runIfDue)
}
