import { ref } from 'vue'
import { onHide, onPageScroll, usePage } from '@/navigation'

/**
 * Keeps `isOutOfView` up to date while the user scrolls. `checkOutOfView` measures the position of an element. It is
 * called only while the page is visible, because nothing can be measured below another page.
 */
export function useOutOfView(checkOutOfView: () => boolean) {
  const page = usePage()
  const isOutOfView = ref(false)
  let frameRequestId = 0

  function updateIsOutOfView() {
    isOutOfView.value = page.view.isVisible && checkOutOfView()
  }
  onHide(() => {
    isOutOfView.value = false
  })
  onPageScroll(() => {
    cancelAnimationFrame(frameRequestId)
    frameRequestId = requestAnimationFrame(updateIsOutOfView)
  })
  return { isOutOfView, updateIsOutOfView }
}
