import { storage } from '@/platform/storage'

/** What the lantern campaign's pages leave for each other. */

export const lanternTitle = () => String(storage.get<string>('lanternFestival') ?? '')
export const keepLanternTitle = (title = '') => storage.set('lanternFestival', title)

export const forgetQuizShare = () => storage.set('shareLanternFestival', 0)

/** Whether the quiz was shared since it last asked: one share is one more try. */
export function takeQuizShare(): boolean {
  const shared = Number(storage.get('shareLanternFestival')) > 0
  if (shared) forgetQuizShare()
  return shared
}
