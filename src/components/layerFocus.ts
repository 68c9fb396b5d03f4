import { onBeforeUnmount, watch, type Ref } from 'vue'

/** A layer takes the focus while it is there and gives it back: keyboards and screen readers go on where they were. */
export function useLayerFocus(box: Readonly<Ref<HTMLElement | null>>) {
  let before: HTMLElement | undefined
  function giveBack(layer: HTMLElement) {
    const now = document.activeElement
    if (now === document.body || layer.contains(now)) before?.focus({ preventScroll: true }) // else another layer has it by now
  }
  watch(
    box,
    (layer, gone) => {
      if (!layer) return giveBack(gone!)
      before = document.activeElement as HTMLElement
      layer.focus({ preventScroll: true })
    },
    { flush: 'post' },
  )
  onBeforeUnmount(() => {
    if (box.value) giveBack(box.value)
  })
}
