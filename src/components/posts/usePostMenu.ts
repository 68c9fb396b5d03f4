import { onScopeDispose, ref, watch } from 'vue'
import { onHide, usePage } from '@/navigation'
import { isClickAfterLongPress } from './longPress'

/**
 * Keeps which post's menu is open. The caller opens a menu by setting `openMenuId` to the post's id. The next tap closes it, and
 * does nothing else unless it hits the menu.
 */
export function usePostMenu() {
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
