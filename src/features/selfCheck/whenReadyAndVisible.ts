import { watch } from 'vue'
import { usePage } from '@/navigation'

/**
 * Runs `callback` once `isReady` returns something truthy and the page is visible. Use it to replace the page after a
 * request: if the user has opened another page meanwhile, that one must not be replaced.
 */
export function whenReadyAndVisible(isReady: () => unknown, callback: () => unknown) {
  const { view } = usePage()
  watch(
    () => view.isVisible && Boolean(isReady()),
    (canRun) => (canRun ? callback() : undefined),
  )
}
