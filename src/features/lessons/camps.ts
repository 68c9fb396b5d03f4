import { usePageTimeout } from '@/composables'
import { switchTab, type Query } from '@/navigation'
import { lacksPhone } from '@/store/session'

/**
 * What the pages of training camps share. A camp (训练营) is a series of lessons that the user unlocks one after the other.
 * The server and old links call the camp's id `trainingId`. The trainings in `features/training` are something else: events
 * for which users buy tickets.
 */

export const CAMP_PAGE = 'pages/home/zarvicTrainingList/ZarvicTrainingList'
/** After the server has rejected a request, the user can read the reason for this time. Then the page closes or reloads. */
export const MESSAGE_READING_MS = 1500

/** Returns a function for camps that aren't available. It opens the home tab after the user has read why. */
export function useLeaveCamp() {
  const runLater = usePageTimeout()
  return () => runLater(MESSAGE_READING_MS, () => switchTab('pages/index/Index'))
}

/** The `shareState` in a shared link says whether the sharer has a phone number: 1 or 0. */
export const getShareState = () => (lacksPhone() ? 0 : 1)

/**
 * Returns the user whose shared link has opened the page. In old links, a missing id may be written as `undefined` or
 * `null`.
 */
export const getSharer = ({ promoteId, shareState }: Query) =>
  Number(promoteId) > 0 ? { id: promoteId, state: shareState || 0 } : undefined
