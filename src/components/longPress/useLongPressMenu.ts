import { onScopeDispose, ref, watch } from 'vue'
import { onHide, usePage } from '@/navigation'
import { isClickAfterLongPress } from './longPress'

/**
 * For lists whose rows have a menu that opens by a long press. `openMenuId` is the id of the row whose menu is open:
 * the caller sets it, and renders the menu with `role="menu"`. The next tap closes the menu. Unless it hits the menu,
 * it does nothing else.
 */
export function useLongPressMenu() {
  const page = usePage()
  const openMenuId = ref<number>()
  const close = () => {
    openMenuId.value = undefined
  }

  function onDocumentClick(event: MouseEvent) {
    if (isClickAfterLongPress(event)) return
    const target = event.target as Element
    const isInMenu = target.closest('[role=menu]')
    if (!isInMenu && page.scroller?.contains(target)) {
      event.stopPropagation()
      event.preventDefault()
    }
    // Delayed, so that the menu's own click handler runs before the menu is removed.
    setTimeout(close)
  }
  const stopListening = () => document.removeEventListener('click', onDocumentClick, true)

  watch(
    () => openMenuId.value !== undefined,
    (isOpen) => {
      if (isOpen) document.addEventListener('click', onDocumentClick, true)
      else stopListening()
    },
  )
  onHide(close)
  onScopeDispose(stopListening)

  return { openMenuId, close }
}
