import { onBeforeUnmount, shallowRef, watch } from 'vue'
import type { VirtualRows } from './useVirtualRows'

const ROWS_PER_FRAME = 24

/**
 * Renders many new rows of a list over several frames, because rendering them at once would block the page. All rows
 * then stay in the DOM, so there is no padding in their place.
 */
export function useGradualRows(getRowCount: () => number): VirtualRows {
  const range = shallowRef({ start: 0, end: ROWS_PER_FRAME, paddingTop: 0, paddingBottom: 0 })
  let nextFrame = 0

  function renderUpTo(end: number) {
    range.value = { ...range.value, end }
  }
  function renderNextRows() {
    const { end } = range.value
    if (end >= getRowCount()) return
    renderUpTo(end + ROWS_PER_FRAME)
    nextFrame = requestAnimationFrame(renderNextRows)
  }
  watch(
    getRowCount,
    (rowCount) => {
      cancelAnimationFrame(nextFrame)
      if (rowCount < range.value.end) renderUpTo(Math.max(ROWS_PER_FRAME, rowCount))
      renderNextRows()
    },
    { immediate: true },
  )
  onBeforeUnmount(() => cancelAnimationFrame(nextFrame))

  return {
    range,
    async renderRow(index) {
      const isRendered = index < range.value.end
      if (!isRendered) renderUpTo(index + ROWS_PER_FRAME)
    },
  }
}
