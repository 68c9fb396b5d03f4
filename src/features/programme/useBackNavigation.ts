import { onBackPress, pressBack } from '@/navigation'

/**
 * Lets a page decide where the phone's back key leads, even if there is no page below. Returns a function for the
 * page's own back buttons, which has the same effect as the key.
 *
 * Call this before composables that may keep the user on the page, such as `useLeaveGuard`. The handlers of the back
 * key run in reverse order, so a handler that is added later is asked first.
 */
export function useBackNavigation(leavePage: () => unknown): () => void {
  onBackPress(() => {
    void leavePage()
    return true
  })
  return () => void pressBack()
}
