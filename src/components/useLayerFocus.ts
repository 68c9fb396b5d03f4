import { onBeforeUnmount, watch, type Ref } from 'vue'

/**
 * Moves the focus into a popup or overlay when it opens, and back to the previous element when it closes. Users of
 * keyboards and screen readers then continue where they were.
 */
export function useLayerFocus(layer: Readonly<Ref<HTMLElement | null>>) {
  let previousFocus: HTMLElement | undefined

  function restoreFocus(closedLayer: HTMLElement) {
    const focused = document.activeElement
    const hasMovedElsewhere = focused !== document.body && !closedLayer.contains(focused)
    if (!hasMovedElsewhere) previousFocus?.focus({ preventScroll: true })
  }

  watch(
    layer,
    (openedLayer, closedLayer) => {
      if (!openedLayer) return restoreFocus(closedLayer!)
      previousFocus = document.activeElement as HTMLElement
      openedLayer.focus({ preventScroll: true })
    },
    { flush: 'post' },
  )
  onBeforeUnmount(() => {
    if (layer.value) restoreFocus(layer.value)
  })
}
