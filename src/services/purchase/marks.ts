import { watch } from 'vue'
import { onShow, parseRoute, topPage, usePage, type Page } from '@/navigation'
import { storage } from '@/platform/storage'
import { payments } from './pending'
import type { PayTarget } from './types'

/** A paid order leaves a mark for the page that shows what it brought. The mark is a bare 1, so whose it is stands beside it. */
export type Mark = 'pay' | 'trendPaySuccess' | 'mutualPaySuccess' | 'practicalClassPaySuccess'

const addressee = (mark: Mark) => `${mark}For`

export function leaveMark(mark: Mark, target: PayTarget) {
  storage.set(mark, 1)
  storage.set(addressee(mark), target)
}

/** An address names its subject first. What follows (a teacher, a promoter) differs with the way that one came. */
function isAbout(page: Page, address: string): boolean {
  const { path, query } = parseRoute(address)
  const [subject] = Object.keys(query)
  return page.path === path && page.query[subject] === query[subject]
}

/** Answers whether the mark was there for this page, and takes it away if so. */
export function takeMark(mark: Mark, page: Page): boolean {
  const address = storage.get(addressee(mark))
  if (Number(storage.get(mark)) !== 1 || (typeof address === 'string' && !isAbout(page, address))) return false
  storage.remove(mark)
  storage.remove(addressee(mark))
  return true
}

/**
 * Any payment has turned out paid, or the server has heard of it too. One through the cashier does so after the page
 * that asked for it is gone.
 */
export const onPaid = (run: () => unknown) => watch([() => payments.paid, () => payments.confirmed], run)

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
