import { onBackPress, pressBack } from '@/navigation'

/**
 * The phone's back key leads where the page's own way back does, also with no page below. Answers the press for the
 * page's buttons. Whatever has something to ask first comes later in setup.
 */
export function useWayOut(leave: () => unknown): () => void {
  onBackPress(() => {
    void leave()
    return true
  })
  return () => void pressBack()
}
