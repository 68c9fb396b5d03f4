import { defineStoredValue } from '@/platform/storedValue'

/** How the user found an item. */
export const CONTENT_SOURCE = { SEARCH: 3, GIFT: 4 } as const

interface StoredContentSource {
  /** Empty if the user found the item in any other way. */
  subTypeOfResource?: (typeof CONTENT_SOURCE)[keyof typeof CONTENT_SOURCE] | ''
  /** Id of the item. */
  pkId?: number | string
}

/**
 * How the user found the item that they opened last. `submitLesson` tells the server
 * when they write something about it.
 */
export const contentSource = defineStoredValue<StoredContentSource>('subTypeOfResource')
