import { lanternQuizSharedFlag, lanternQuizTitle } from '@/services/handovers'

/** What the pages of the lantern quiz store for each other. */

export const getLanternTitle = () => String(lanternQuizTitle.get() ?? '')
export const storeLanternTitle = (title = '') => lanternQuizTitle.set(title)

/** Whether the user has shared the quiz since the last call. Each share gives them one more attempt. */
export function takeQuizShare(): boolean {
  const hasShared = Number(lanternQuizSharedFlag.get()) > 0
  if (hasShared) clearQuizShare()
  return hasShared
}

export const clearQuizShare = () => lanternQuizSharedFlag.set(0)
