/**
 * What the pages of training camps share. A camp (训练营) is a series of lessons that the user unlocks one after the
 * other. The server calls a camp "training" or "zarvic", its id `trainingId`, and its lessons "courses". The trainings
 * in `features/training` are something else: events for which users buy tickets.
 */

import { MESSAGE_READING_MS } from '@/platform/feedback'
import { usePageTimeout } from '@/composables'
import { switchTab, type Query } from '@/navigation'
import { lacksPhoneNumber } from '@/store/session'

export const CAMP_PAGE = 'pages/home/zarvicTrainingList/ZarvicTrainingList'

/** Returns a function that opens the home tab after the user has read why the camp isn't available. */
export function useLeaveCamp() {
  const runLater = usePageTimeout()
  return () => runLater(MESSAGE_READING_MS, () => switchTab('pages/index/Index'))
}

/** Returns the `shareState` for a link that the current user shares: 1 if they have a phone number, otherwise 0. */
export const getShareState = () => (lacksPhoneNumber() ? 0 : 1)

/**
 * Returns the id and the `shareState` of the user whose shared link has opened the page, or `undefined` if there is
 * none.
 */
export function getSharer({ promoteId, shareState }: Query) {
  // In old links, a missing id may be written as `undefined` or `null`.
  const hasSharer = Number(promoteId) > 0
  return hasSharer ? { id: promoteId, state: shareState || 0 } : undefined
}
