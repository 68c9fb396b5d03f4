import { ref, watch } from 'vue'
import { topPage } from '@/navigation'
import { onKeyboardOverlapChange } from '@/platform/keyboard'

/**
 * Makes room for the keyboard below pages with the option `shrinksForKeyboard`. Other pages are pushed up by the
 * keyboard as a whole.
 */
export function makeRoomForKeyboard() {
  const keyboardHeight = ref(0)
  onKeyboardOverlapChange((height) => {
    keyboardHeight.value = height
  })
  watch(
    () => (topPage.value?.options.shrinksForKeyboard ? keyboardHeight.value : 0),
    (height) => {
      document.body.style.paddingBottom = `${height}px`
      if (!height) return
      scrollTo(0, 0) // undoes how the browser has pushed up the page
      document.activeElement?.scrollIntoView({ block: 'nearest' })
    },
  )
}
