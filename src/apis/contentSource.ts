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
