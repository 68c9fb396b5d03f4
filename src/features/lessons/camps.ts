import { usePageTimeout } from '@/composables'
import { switchTab, type Query } from '@/navigation'
import { lacksPhone } from '@/store/session'

/** What the pages of a training camp have in common. */

export const CAMP_PAGE = 'pages/home/zarvicTrainingList/ZarvicTrainingList'
/** How long the user can read why the server has rejected a request, before the page closes or reloads. */
export const MESSAGE_READING_MS = 1500

/** Returns a function that opens the home tab, after the user has read why the camp isn't available. */
export function useLeaveCamp() {
  const runLater = usePageTimeout()
  return () => runLater(MESSAGE_READING_MS, () => switchTab('pages/index/Index'))
}

/** Shared links tell whether the sharer has a phone number: 1 or 0. */
export const getShareState = () => (lacksPhone() ? 0 : 1)

/**
 * The user whose shared link has opened the page. In old links, a missing id may be written as `undefined` or `null`.
 */
export const getSharer = ({ promoteId, shareState }: Query) =>
  Number(promoteId) > 0 ? { id: promoteId, state: shareState || 0 } : undefined
