import { defineStoredValue } from '@/platform/storedValue'

/** The server's codes for how a user found an item, such as a video or a course. */
export const CONTENT_SOURCE = { SEARCH: 3, GIFT: 4 } as const

interface StoredContentSource {
  /** One of `CONTENT_SOURCE`. Empty if the user found the item in any other way. */
  subTypeOfResource?: (typeof CONTENT_SOURCE)[keyof typeof CONTENT_SOURCE] | ''
  /** Id of the item. */
  pkId?: number | string
}

/** How the user found the item that they opened last. The server learns this with the homework about the item. */
export const contentSource = defineStoredValue<StoredContentSource>('subTypeOfResource')

/**
 * Call this when the page of an item opens. A search or a gift stores the source before it opens the page, and that
 * source is kept. The source of any other item is removed.
 */
function clearSourceOfOtherItems(contentId: string | number) {
  const isStoredForItem = String(contentSource.get()?.pkId) === String(contentId)
  if (!isStoredForItem) contentSource.set({ subTypeOfResource: '', pkId: contentId })
}
export { clearSourceOfOtherItems as setSubTypeOfResource } // the platform's name for this function
