import { computed, watch } from 'vue'
import type { PerformanceCountView } from '@/apis/records/performanceSheets'
import { useUnpagedList } from '@/components/ledger/useNumberedList'
import { useRequest } from '@/composables'
import { toCentsOrZero } from '@/utils/prices'
import { reloadOrToast } from './reloadOrToast'
import type { SheetKind, SheetView } from './sheetKinds'
import type { SheetSelectionState } from './useSheetSelection'

/** The figures and the buyers for the current selection. Both are loaded whenever the selection has changed. */
export function useSheetSales(
  kind: SheetKind,
  view: SheetView,
  { selectionRequest }: Pick<SheetSelectionState, 'selectionRequest'>,
) {
  const selection = selectionRequest.data
  const figuresRequest = useRequest(loadFigures, { immediate: false })
  const hasFigures = computed(() => Object.keys(figuresRequest.data.value?.amounts ?? {}).length > 0)
  const buyers = useUnpagedList({
    immediate: false,
    load: async () => (await kind.loadBuyers[view](selection.value?.buyerFields)) ?? [],
    getRows: (sales) => sales,
  })

  async function loadFigures() {
    const { figureFields, filters = {}, searchText = '' } = selection.value ?? {}
    const amounts = (await kind.loadFigures[view](figureFields)) ?? {}
    const hasFilter = Object.values(filters).some(Boolean)
    return { amounts, isWholePeriod: !searchText.trim() && !hasFilter }
  }

  watch(
    selection,
    (newSelection, previousSelection) => {
      if (!newSelection) {
        figuresRequest.reset()
        return
      }
      void reloadOrToast(figuresRequest)
      void buyers.reload({ clear: !previousSelection })
    },
    { flush: 'sync' }, // The figures of the previous selection must not be visible, not even for a moment.
  )

  /** Whether the figures on screen are up to date, and are those of the whole period instead of a search result. */
  const showsWholePeriod = computed(() => {
    const isLoading = selectionRequest.isFetching.value || figuresRequest.isFetching.value
    return !isLoading && Boolean(figuresRequest.data.value?.isWholePeriod)
  })

  /** Loads the figures again. Returns false if they have changed. Then the page shows the new figures and buyers. */
  async function checkFiguresAreCurrent(): Promise<boolean> {
    const shownFigures = figuresRequest.data.value
    const currentFigures = await loadFigures()
    if (shownFigures && hasSameTotals(currentFigures.amounts, shownFigures.amounts)) return true
    figuresRequest.data.value = currentFigures
    void buyers.reload()
    return false
  }

  return { figuresRequest, hasFigures, buyers, showsWholePeriod, checkFiguresAreCurrent }
}

const TOTAL_FIELDS = [
  'personQuantity',
  'countPerformance',
  'countCommission',
  'countRecommendCommission',
  'countActualCommission',
  'countActualRecommendCommission',
] as const

/** Compares the totals only, because other fields may be different in every response. */
const hasSameTotals = (a: PerformanceCountView, b: PerformanceCountView) =>
  TOTAL_FIELDS.every((name) => toCentsOrZero(a[name]) === toCentsOrZero(b[name]))
