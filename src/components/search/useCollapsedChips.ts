import { computed, nextTick, onMounted, onScopeDispose, ref, watch, type Ref } from 'vue'

const MAX_COLLAPSED_ROWS = 2

/**
 * Shows only the first two rows of a list of chips (small buttons side by side) until the user expands it. `chipList`
 * is the element that contains them.
 */
export function useCollapsedChips<T>(chips: Readonly<Ref<T[]>>, chipList: Readonly<Ref<HTMLElement | null>>) {
  const isCollapsed = ref(true)
  /** The number of chips that fit into the collapsed rows. Infinity if all do. */
  const collapsedCount = ref(Infinity)

  /** Renders all chips, then finds the first one that is below the collapsed rows. */
  async function measureChips() {
    collapsedCount.value = Infinity
    await nextTick()
    const chipTops = [...(chipList.value?.children ?? [])].map((chip) => (chip as HTMLElement).offsetTop)
    const rowTops = [...new Set(chipTops)]
    const firstHiddenRowTop = rowTops[MAX_COLLAPSED_ROWS]
    if (firstHiddenRowTop !== undefined) collapsedCount.value = chipTops.indexOf(firstHiddenRowTop)
  }
  watch(chips, measureChips)

  let listWidth = 0
  const resizeObserver = new ResizeObserver(([{ contentRect }]) => {
    if (contentRect.width === listWidth) return
    listWidth = contentRect.width
    void measureChips()
  })
  onMounted(() => resizeObserver.observe(chipList.value!))
  onScopeDispose(() => resizeObserver.disconnect())

  return {
    visibleChips: computed(() => (isCollapsed.value ? chips.value.slice(0, collapsedCount.value) : chips.value)),
    isCollapsed,
    hasMoreThanTwoRows: computed(() => collapsedCount.value < Infinity),
  }
}
