import { onBeforeUnmount, shallowRef, watch } from 'vue'
import type { RenderedRows } from './useVirtualRows'

const ROWS_PER_FRAME = 24

/** Renders many new rows of a list over several frames, because rendering them at once would block the page. */
export function useGradualRows(getRowCount: () => number): RenderedRows {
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
      if (index >= range.value.end) renderUpTo(index + ROWS_PER_FRAME)
    },
  }
}
