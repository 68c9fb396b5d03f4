import { ref, watch } from 'vue'
import { closeOnBackPress } from '@/composables'
import { onHide, usePage } from '@/navigation'

/**
 * Closes the menu of a row at the next tap, or when the user presses the back key. Use it for lists whose rows have a
 * menu that opens on a long press. `menuRowId` is the id of the row whose menu is open. The caller sets it, and renders
 * the menu with `role="menu"`.
 *
 * If the tap hits the page's content outside the menu, it does nothing else.
 */
export function useLongPressMenu() {
  const page = usePage()
  const menuRowId = ref<number>()
  function closeMenu() {
    menuRowId.value = undefined
  }

  function onDocumentClick(event: MouseEvent) {
    const target = event.target as Element
    const isInMenu = target.closest('[role=menu]') !== null
    // Outside the page's content, taps still work, for example on the back button.
    if (!isInMenu && page.scroller?.contains(target)) {
      event.stopPropagation()
      event.preventDefault()
    }
    // Delayed, so that the menu's own click handler runs before the menu is removed.
    setTimeout(closeMenu)
  }

  const isOpen = () => menuRowId.value !== undefined
  watch(isOpen, (isNowOpen, _, onCleanup) => {
    if (!isNowOpen) return
    // In the capture phase, the click can be stopped before it reaches the page's content.
    document.addEventListener('click', onDocumentClick, { capture: true })
    onCleanup(() => document.removeEventListener('click', onDocumentClick, { capture: true }))
  })
  closeOnBackPress(isOpen, closeMenu)
  onHide(closeMenu)

  return { menuRowId, closeMenu }
}
