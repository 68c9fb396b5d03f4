import { onScopeDispose, ref, watch } from 'vue'
import { onHide, usePage } from '@/navigation'
import { isEcho } from './hold'

/** Whose menu is open. While one is, the next tap on the page only closes it, whatever it hits. */
export function usePostMenu() {
  const page = usePage()
  const openFor = ref<number>()
  const close = () => {
    openFor.value = undefined
  }

  function tapped(event: MouseEvent) {
    if (isEcho(event)) return
    const at = event.target as Element
    if (!at.closest('[role=menu]') && page.scroller?.contains(at)) {
      event.stopPropagation()
      event.preventDefault()
    }
    // After the entry under the finger has heard of its tap.
    setTimeout(close)
  }
  const listen = (on: boolean) =>
    on ? document.addEventListener('click', tapped, true) : document.removeEventListener('click', tapped, true)
  watch(() => openFor.value !== undefined, listen)
  onHide(close)
  onScopeDispose(() => listen(false))

  return { openFor, close }
}
