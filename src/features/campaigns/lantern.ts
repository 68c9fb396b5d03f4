import { storage } from '@/platform/storage'

/** What the pages of the lantern quiz store for each other. */

export const getLanternTitle = () => String(storage.get<string>('lanternFestival') ?? '')
export const storeLanternTitle = (title = '') => storage.set('lanternFestival', title)

/** Whether the user has shared the quiz since the last call. Each share gives them one more attempt. */
export function takeQuizShare(): boolean {
  const hasShared = Number(storage.get('shareLanternFestival')) > 0
  if (hasShared) clearQuizShare()
  return hasShared
}

export const clearQuizShare = () => storage.set('shareLanternFestival', 0)
