import { useLater } from '@/habits'
import { switchTab, type Query } from '@/navigation'
import { storage } from '@/platform/storage'
import { lacksPhone } from '@/store/session'

export const CAMP_PAGE = 'pages/home/zarvicTrainingList/ZarvicTrainingList'
/** How long a refusal can be read before the page acts on it. */
export const READING_MS = 1500

/** The way home from a camp that can't be had. */
export function useCampExit() {
  const later = useLater()
  return () => later(READING_MS, () => switchTab('pages/index/Index'))
}

/** The player asks for a camp's lessons under the camp that was opened last. */
export const rememberCamp = (trainingId: string) => storage.set('zarvicTrainingId', trainingId)

/** A shared link says whether its sender has a phone bound. */
export const ownShareState = () => (lacksPhone() ? 0 : 1)

/** Whose link the member came by, if by anybody's. Old links spell out a missing sender as a word. */
export const sharerOf = ({ promoteId, shareState }: Query) =>
  Number(promoteId) > 0 ? { id: promoteId, state: shareState || 0 } : undefined
