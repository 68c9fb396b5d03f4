import { watch } from 'vue'
import { usePage } from '@/navigation'

/**
 * For what may only run in front of the member: a camera, a film, a clock. `start` answers how to stop, which happens
 * when the page hides or closes and when the component goes. A component that comes to a shown page starts at once.
 */
export function whileShown(start: () => () => unknown, wanted: () => boolean = () => true) {
  const { view } = usePage()
  watch(
    () => view.shown && wanted(),
    (now, _, onCleanup) => {
      if (now) onCleanup(start())
    },
    // At once: the page that leaves has to let go before the next one takes over.
    { immediate: true, flush: 'sync' },
  )
}
