import { defineStoredValue } from '@/platform/storedValue'

/**
 * How many push messages the user hasn't seen yet. `pushMessages.ts` counts the messages that arrive, and the page that
 * lists them sets the count to 0. The start of the app removes the count.
 */
export const unseenMessageCount = defineStoredValue<number>('pushTips')
