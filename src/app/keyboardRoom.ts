import { ref, watch } from 'vue'
import { topPage } from '@/navigation'
import { onKeyboardCover } from '@/platform/keyboard'

/** Under a page with `adjustResize` the window shrinks to the room above the keyboard, instead of sliding up. */
export function makeRoomForKeyboard() {
  const covered = ref(0)
  onKeyboardCover((height) => {
    covered.value = height
  })
  watch(
    () => (topPage.value?.options.adjustResize ? covered.value : 0),
    (height) => {
      document.body.style.paddingBottom = `${height}px`
      if (!height) return
      scrollTo(0, 0)
      document.activeElement?.scrollIntoView({ block: 'nearest' })
    },
  )
}
