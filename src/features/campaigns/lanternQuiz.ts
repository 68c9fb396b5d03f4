/** What the pages of the lantern quiz store for each other. */

import { lanternQuizSharedFlag, lanternQuizTitle } from '@/services/handovers/learning'
import type { Share } from '@/services/share'

export const getQuizTitle = () => String(lanternQuizTitle.get() ?? '')
export const storeQuizTitle = (title = '') => lanternQuizTitle.set(title)

/** Returns whether the user has shared the quiz since the last call. Each share gives the user one more attempt. */
export function consumeQuizShare(): boolean {
  const hasShared = Number(lanternQuizSharedFlag.get()) > 0
  if (hasShared) clearQuizShare()
  return hasShared
}

/** Makes sure that `consumeQuizShare` ignores all shares before this call. */
export const clearQuizShare = () => lanternQuizSharedFlag.set(0)

/** Opens the share sheet. Earlier shares no longer count: only a new one gives the user another attempt. */
export function shareForAnotherAttempt(share: Share) {
  clearQuizShare()
  share.open()
}
