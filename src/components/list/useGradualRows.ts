import { onBeforeUnmount, shallowRef, watch } from 'vue'
import type { VirtualRows } from './useVirtualRows'

const ROWS_PER_FRAME = 24

/**
 * Renders many new rows of a list over several frames, because rendering them at once would block the page. Unlike with
 * `useVirtualRows`, rendered rows stay in the DOM, so there is no padding in place of removed ones.
 */
export function useGradualRows(getRowCount: () => number): VirtualRows {
  const range = shallowRef({ start: 0, end: 0, paddingTop: 0, paddingBottom: 0 })
  let frameRequestId = 0

  function renderUpTo(end: number) {
    range.value = { ...range.value, end }
  }
  function renderNextRows() {
    const { end } = range.value
    if (end >= getRowCount()) return
    renderUpTo(end + ROWS_PER_FRAME)
    frameRequestId = requestAnimationFrame(renderNextRows)
  }
  watch(
    getRowCount,
    (rowCount) => {
      cancelAnimationFrame(frameRequestId)
      // If the list gets longer again, its new rows are rendered gradually, too.
      if (rowCount < range.value.end) renderUpTo(rowCount)
      renderNextRows()
    },
    { immediate: true },
  )
  onBeforeUnmount(() => cancelAnimationFrame(frameRequestId))

  return {
    range,
    /** Renders all rows up to this one immediately, because the caller is about to scroll there. */
    async renderRow(index) {
      const isRendered = index < range.value.end
      if (!isRendered) renderUpTo(index + ROWS_PER_FRAME)
    },
  }
}
