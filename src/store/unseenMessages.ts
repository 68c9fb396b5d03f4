import { isIos } from '@/platform/system'
import { defineStoredValue } from '@/platform/storedValue'

/**
 * How many push messages the user hasn't seen yet. `pushMessages.ts` counts the messages that arrive, and the page that
 * lists them sets the count to 0. The start of the app removes the count.
 */
export const unseenMessageCount = defineStoredValue<number>('pushTips')

export const getUnseenMessageCount = () => Number(unseenMessageCount.get()) || 0

/**
 * Stores that the user has tapped a push message, which may have started the app. This has no stored value of its own,
 * but changes the count:
 * - On iOS, the count becomes 1, so that the app opens the message page after its start.
 * - On Android, a missing count becomes 0, which `hasTappedFirstMessage` finds. Any other count stays as it is.
 */
export function recordMessageTap() {
  unseenMessageCount.set(isIos() ? 1 : getUnseenMessageCount())
}

/** Whether the user has tapped a push message on Android since the start, and no other message has arrived before. */
export const hasTappedFirstMessage = () => !isIos() && unseenMessageCount.get() === 0
