import { watch } from 'vue'
import { usePage } from '@/navigation'

/**
 * For a camera, a video or a clock, which may run only while the user sees the page. `start` runs whenever the page
 * becomes visible, and at once if it is visible already. The function that `start` returns runs when the page is hidden
 * or closed, and when the component is unmounted. While `isNeeded` returns false, nothing runs.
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
    // Synchronous, because the next page may need the camera or the sound at once.
    { immediate: true, flush: 'sync' },
  )
}
