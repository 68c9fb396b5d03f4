import { watch } from 'vue'
import { onReturn, topPage, usePage } from '@/navigation'
import type { Purchase } from './types'

/**
 * `onReturn` for a page that sells. Coming back from a cash desk is a return too, but there the payment's ending
 * decides where the page goes: it loads again only if it is still there afterwards.
 */
export function onReturnUnlessPaying(purchase: Purchase, run: () => unknown) {
  const page = usePage()
  let due = false
  function runIfDue() {
    if (!due || purchase.locked || topPage.value !== page) return
    due = false
    run()
  }
  onReturn(() => {
    due = true
    runIfDue()
  })
  watch(() => purchase.locked, runIfDue)
}
