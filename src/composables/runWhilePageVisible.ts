import { watch } from 'vue'
import { usePage } from '@/navigation'

/**
 * Runs a device or a timer only while the user sees the page, such as a camera, a video or a clock. Calls `start`
 * whenever the page becomes visible, and immediately if it is visible already. `start` returns a function that stops
 * what it has started. This function is called when the page is hidden or closed, when the component is unmounted, and
 * when `isNeeded` begins to return false.
 */
export function runWhilePageVisible(start: () => () => unknown, isNeeded: () => boolean = () => true) {
  const { view } = usePage()
  watch(
    () => view.isVisible && isNeeded(),
    (shouldRun, _, onCleanup) => {
      if (!shouldRun) return
      const stop = start()
      onCleanup(stop)
    },
    // Synchronous, because the next page may need the camera or the sound immediately.
    { immediate: true, flush: 'sync' },
  )
}
