import { watch } from 'vue'
import { usePage } from '@/navigation'

/**
 * Runs `callback` as soon as `isReady` returns something truthy and the page is visible. Use this to replace the page
 * after a request: if the user has opened another page in the meantime, the other page must not be replaced.
 *
 * The callback runs again if the page is hidden and shown while `isReady` is truthy.
 */
export function whenReadyAndVisible(isReady: () => unknown, callback: () => unknown) {
  const { view } = usePage()
  watch(
    () => view.isVisible && Boolean(isReady()),
    (canRun) => {
      if (!canRun) return undefined
      return callback() // Vue handles the error if this is a promise that rejects.
    },
  )
}
