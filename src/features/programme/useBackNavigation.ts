import { onBackPress, pressBack } from '@/navigation'

/**
 * Calls `leavePage` when the user presses the phone's back key, also if there is no page below. Returns a function for
 * the page's own back buttons, which does the same as the key. Call this before composables that may intercept the back
 * key, such as `useLeaveGuard`: the last one that is called comes first.
 */
export function useBackNavigation(leavePage: () => unknown): () => void {
  onBackPress(() => {
    void leavePage()
    return true
  })
  return () => void pressBack()
}
