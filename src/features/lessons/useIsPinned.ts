import { onScopeDispose, ref, watch, type Ref } from 'vue'
import { usePage } from '@/navigation'

/**
 * Whether a bar with `position: sticky` is stuck to the top of the page. `marker` is an empty element in front of the
 * bar. Unlike the bar, it scrolls out of view.
 */
export function useIsPinned(marker: Readonly<Ref<HTMLElement | null>>) {
  const page = usePage()
  const isPinned = ref(false)
  let observer: IntersectionObserver | undefined

  watch(
    marker,
    (element) => {
      observer?.disconnect()
      if (!element) return
      observer = new IntersectionObserver(
        ([{ boundingClientRect, rootBounds }]) => {
          isPinned.value = boundingClientRect.top < (rootBounds?.top ?? 0)
        },
        { root: page.scroller },
      )
      observer.observe(element)
    },
    { flush: 'post' },
  )
  onScopeDispose(() => observer?.disconnect())

  return isPinned
}
