import { onScopeDispose, watch } from 'vue'
import { usePage } from '@/navigation'

/**
 * Makes the back key close a popup, a menu or the like instead of the page. While `isOpen` returns true, a back press
 * only calls `close`. If several of them are open, the one that opened last closes first.
 */
export function closeOnBackPress(isOpen: () => boolean, close: () => void) {
  const { backHandlers } = usePage()
  function handleBackPress() {
    close()
    return true // The page must not react to this key press as well.
  }
  const removeHandler = () => backHandlers.delete(handleBackPress)

  // The page asks the newest handler first. So each opening adds the handler again.
  watch(
    isOpen,
    (isNowOpen) => {
      if (isNowOpen) backHandlers.add(handleBackPress)
      else removeHandler()
    },
    { immediate: true },
  )
  onScopeDispose(removeHandler)
}
