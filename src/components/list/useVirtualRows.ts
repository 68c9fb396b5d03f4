import { nextTick, onBeforeUnmount, onMounted, shallowRef, watch, type ShallowRef } from 'vue'

interface VirtualRowsOptions {
  /** The keys of all rows. Each rendered row has its key in `data-key`. */
  getKeys: () => string[]
  /** The element that contains the rows and nothing else. There must be no gaps between the rows. */
  getContainer: () => HTMLElement | null
  getScroller: () => HTMLElement
  /** The height in px of rows that haven't been rendered yet. Called once. */
  estimateRowHeight: () => number
}

interface RenderedRange {
  /** Index of the first rendered row. */
  start: number
  /** Index after the last rendered row. */
  end: number
  /** Total height in px of the rows before `start`. */
  paddingTop: number
  /** Total height in px of the rows from `end` on. */
  paddingBottom: number
}

/** What `useVirtualRows` and `useGradualRows` return: which rows of a list are in the DOM. */
export interface VirtualRows {
  /** The caller renders only these rows, and gives their container the two paddings in place of the others. */
  range: Readonly<ShallowRef<RenderedRange>>
  /** Renders the row with this index, so that the caller can scroll to it. */
  renderRow(index: number): Promise<void>
}

const INITIAL_ROW_COUNT = 16

/** Rows are also rendered up to this distance above and below the visible part. */
const OVERSCAN_PX = 600

/** Renders only those rows of a long list that are near the visible part. */
export function useVirtualRows({
  getKeys,
  getContainer,
  getScroller,
  estimateRowHeight,
}: VirtualRowsOptions): VirtualRows {
  const range = shallowRef<RenderedRange>({ start: 0, end: INITIAL_ROW_COUNT, paddingTop: 0, paddingBottom: 0 })
  const measuredHeights = new Map<string, number>()
  const estimatedHeight = estimateRowHeight()

  const getRowHeight = (key: string) => measuredHeights.get(key) ?? estimatedHeight
  const sumRowHeights = (keys: string[]) => keys.reduce((sum, key) => sum + getRowHeight(key), 0)

  function measureRenderedRows() {
    for (const row of getContainer()?.children ?? []) {
      const { height } = row.getBoundingClientRect()
      if (height) measuredHeights.set((row as HTMLElement).dataset.key!, height)
    }
  }

  /** Sets `range` to the rows between two positions, in px from the top of the list. */
  function setRangeBetween(top: number, bottom: number) {
    measureRenderedRows() // Some of them may not be in the new range.
    const keys = getKeys()
    let start = 0
    let paddingTop = 0
    while (start < keys.length && paddingTop + getRowHeight(keys[start]) <= top) {
      paddingTop += getRowHeight(keys[start])
      start++
    }
    let end = start
    let renderedBottom = paddingTop
    while (end < keys.length && renderedBottom < bottom) {
      renderedBottom += getRowHeight(keys[end])
      end++
    }
    range.value = { start, end, paddingTop, paddingBottom: sumRowHeights(keys.slice(end)) }
  }

  /** Returns the visible part of the list, in px from its top. */
  function getVisiblePart(listArea: DOMRect) {
    const visibleArea = getScroller().getBoundingClientRect()
    const top = visibleArea.top - listArea.top
    return { top, bottom: top + visibleArea.height }
  }

  function updateRange() {
    const listArea = getContainer()?.getBoundingClientRect()
    if (!listArea) return
    const visiblePart = getVisiblePart(listArea)
    setRangeBetween(visiblePart.top - OVERSCAN_PX, visiblePart.bottom + OVERSCAN_PX)
  }

  /** Updates the range when half of the overscan is used up. Updating it for each row would cost more. */
  function onScroll() {
    const listArea = getContainer()?.getBoundingClientRect()
    if (!listArea) return
    const visiblePart = getVisiblePart(listArea)
    const { paddingTop, paddingBottom } = range.value
    const overscanAbove = visiblePart.top - paddingTop
    const overscanBelow = listArea.height - paddingBottom - visiblePart.bottom
    const needsRowsAbove = paddingTop > 0 && overscanAbove < OVERSCAN_PX / 2
    const needsRowsBelow = paddingBottom > 0 && overscanBelow < OVERSCAN_PX / 2
    if (needsRowsAbove || needsRowsBelow) updateRange()
  }

  let scroller: HTMLElement | undefined
  onMounted(() => {
    scroller = getScroller()
    scroller.addEventListener('scroll', onScroll, { passive: true })
  })
  onBeforeUnmount(() => scroller?.removeEventListener('scroll', onScroll))
  // The rows may be there before the container, for example if the code of a component around it has to be loaded
  // first.
  watch([getKeys, getContainer], updateRange, { flush: 'post' })

  return {
    range,
    async renderRow(index) {
      const top = sumRowHeights(getKeys().slice(0, index))
      setRangeBetween(top - OVERSCAN_PX, top + getScroller().clientHeight + OVERSCAN_PX)
      await nextTick()
    },
  }
}
