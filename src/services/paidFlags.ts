import { parseRoute, type Page } from '@/navigation'
import { defineStoredRecord } from '@/platform/storedValue'

/** After a payment, a flag tells the page that shows the bought content that the user has just paid for it. */

interface StoredFlag {
  isPaid: 1
  /** Path and query of the page that may take the flag. If this isn't a string, any page may take the flag. */
  pageAddress: unknown
}
const defineFlag = (key: string) => defineStoredRecord<StoredFlag>({ isPaid: key, pageAddress: `${key}For` })

const flags = {
  content: defineFlag('pay'),
  postTip: defineFlag('trendPaySuccess'),
  lessonTip: defineFlag('mutualPaySuccess'),
  exam: defineFlag('practicalClassPaySuccess'),
}
/** Named after what the user has paid for. */
export type PaidFlag = keyof typeof flags

export function setPaidFlag(flag: PaidFlag, pageAddress: unknown) {
  flags[flag].update({ isPaid: 1, pageAddress })
}

export const clearPaidFlag = (flag: PaidFlag) => flags[flag].remove('isPaid', 'pageAddress')

/** Returns whether the flag is set for this page, and removes it if so. */
export function takePaidFlag(flag: PaidFlag, page: Page): boolean {
  const { isPaid, pageAddress } = flags[flag].get()
  if (Number(isPaid) !== 1) return false
  const isForOtherPage = typeof pageAddress === 'string' && !showsSameContent(page, pageAddress)
  if (isForOtherPage) return false
  clearPaidFlag(flag)
  return true
}

/**
 * The first parameter of an address is the content's id. The others may differ, since they say how the user came there.
 */
function showsSameContent(page: Page, address: string): boolean {
  const { path, query } = parseRoute(address)
  const [idParam] = Object.keys(query)
  return page.path === path && page.query[idParam] === query[idParam]
}
