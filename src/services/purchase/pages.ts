import { watch } from 'vue'
import { onReturn, onShow, topPage, usePage } from '@/navigation'
import { takeMark, type Mark } from '@/services/payStorage'
import { onPaid } from './life'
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

/**
 * For the page that a purchase names as its `target`, to show what was bought (a heart, a group's code):
 * once, on its next show or when the payment ends under its eyes.
 */
export function useBought(mark: Exclude<Mark, 'pay'>, run: () => unknown) {
  const page = usePage()
  const look = () => {
    if (topPage.value === page && takeMark(mark, page)) run()
  }
  onShow(look)
  onPaid(look)
}
