/**
 * After a payment, the app returns to the page with the purchased content. A stored flag tells that page that the user
 * has just paid.
 */

import { parseRoute, type Page } from '@/navigation'
import { defineStoredRecord } from '@/platform/storedValue'

/** Each field has a storage key of its own. */
interface StoredFlag {
  isPaid: 1
  /** Path and query of the only page that may take the flag. If it is missing, any page may. */
  pageAddress?: string
}
const defineFlag = (key: string) => defineStoredRecord<StoredFlag>({ isPaid: key, pageAddress: `${key}For` })

/** One flag for each kind of purchase. */
const flags = {
  content: defineFlag('pay'),
  postTip: defineFlag('trendPaySuccess'),
  lessonTip: defineFlag('mutualPaySuccess'),
  exam: defineFlag('practicalClassPaySuccess'),
}
export type PaidFlag = keyof typeof flags

/**
 * `pageAddress` is the path and the query of the page that shows the purchased content. The first parameter of the
 * query must be the content's id, because only that one is compared. The others say how the user came to the page.
 */
export function setPaidFlag(flag: PaidFlag, pageAddress?: string) {
  flags[flag].update({ isPaid: 1, pageAddress })
}

export const clearPaidFlag = (flag: PaidFlag) => flags[flag].remove('isPaid', 'pageAddress')

/** Returns whether the flag is set for this page, and removes it if so. */
export function takePaidFlag(flag: PaidFlag, page: Page): boolean {
  const { isPaid, pageAddress } = flags[flag].get()
  const isForThisPage = pageAddress === undefined || showsSameContent(page, pageAddress)
  if (!isPaid || !isForThisPage) return false
  clearPaidFlag(flag)
  return true
}

function showsSameContent(page: Page, address: string): boolean {
  const { path, query } = parseRoute(address)
  if (page.path !== path) return false
  const [idParam] = Object.keys(query) // See `setPaidFlag`: only the first parameter counts.
  return idParam === undefined || page.query[idParam] === query[idParam]
}
