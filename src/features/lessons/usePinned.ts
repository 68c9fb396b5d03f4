import { onScopeDispose, ref, watch, type Ref } from 'vue'
import { usePage } from '@/navigation'

/** Whether a bar that sticks to the top has left its place; `place` marks that place. */
export function usePinned(place: Readonly<Ref<HTMLElement | null>>) {
  const page = usePage()
  const pinned = ref(false)
  let watcher: IntersectionObserver | undefined
  watch(
    place,
    (mark) => {
      watcher?.disconnect()
      if (!mark) return
      watcher = new IntersectionObserver(
        ([{ boundingClientRect, rootBounds }]) => {
          pinned.value = boundingClientRect.top < (rootBounds?.top ?? 0)
        },
        { root: page.scroller },
      )
      watcher.observe(mark)
    },
    { flush: 'post' },
  )
  onScopeDispose(() => watcher?.disconnect())
  return pinned
}
