/** Remembers how the user found an item, because the server wants to know that when they write homework about it. */

import { defineStoredValue } from '@/platform/storedValue'

/** The server's codes for how a user found an item, such as a video or a course. */
export const CONTENT_SOURCE = { SEARCH: 3, GIFT: 4 } as const

interface StoredContentSource {
  /** One of `CONTENT_SOURCE`. Empty if the user found the item in any other way. */
  subTypeOfResource?: (typeof CONTENT_SOURCE)[keyof typeof CONTENT_SOURCE] | ''
  /** Id of the item. */
  pkId?: number | string
}

/** How the user found the item that they opened last. */
export const contentSource = defineStoredValue<StoredContentSource>('subTypeOfResource')

/** Returns how the user found an item. Empty if that is unknown. */
export function getItemSource(itemId: unknown) {
  if (!isStoredForItem(itemId)) return ''
  return contentSource.get()?.subTypeOfResource ?? ''
}

/**
 * Call this when the page of an item opens. A search or a gift stores the source before it opens the page, and that
 * source is kept. The source of any other item is removed.
 */
function clearSourceOfOtherItems(itemId: string | number) {
  if (!isStoredForItem(itemId)) contentSource.set({ subTypeOfResource: '', pkId: itemId })
}
export { clearSourceOfOtherItems as setSubTypeOfResource } // the platform's name for this function

/** The stored source may belong to an item that the user opened earlier. */
function isStoredForItem(itemId: unknown): boolean {
  const storedId = contentSource.get()?.pkId
  // Ids from a link are strings.
  return storedId !== undefined && String(storedId) === String(itemId)
}
